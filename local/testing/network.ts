import { act } from "@testing-library/react-native";

// A connection that fails or is slow, for the requests whose method, address or body holds a text. It
// stays so until the next call of one of these, `mockRestore` or `jest.restoreAllMocks`.

const { fetch } = globalThis;

/** These requests never arrive. */
export function loseRequests(which: string | RegExp) {
  return intercept(which, () => Promise.reject(new TypeError("Failed to fetch")));
}

/** What these requests do is done, but nobody hears of it. */
export function loseAnswers(which: string | RegExp) {
  return intercept(which, async (send) => {
    await send();
    throw new TypeError("Failed to fetch");
  });
}

/** What these requests do is done at once, and their answers come after `release`. */
export function holdAnswers(which: string | RegExp) {
  let release = () => {};
  const isReleased = new Promise<void>((resolve) => (release = resolve));
  let count = 0;
  intercept(which, async (send) => {
    const answer = await send();
    count += 1;
    await isReleased;
    return answer;
  });
  return { count: () => count, release: () => act(async () => release()) };
}

function intercept(
  which: string | RegExp,
  answer: (send: () => Promise<Response>) => Promise<Response>,
) {
  return jest.spyOn(globalThis, "fetch").mockImplementation((address, request) => {
    const send = () => fetch(address, request);
    const text = `${request?.method} ${String(address)} ${String(request?.body)}`;
    return new RegExp(which).test(text) ? answer(send) : send();
  });
}
