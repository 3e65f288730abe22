import { makeShown } from "@/chat/outgoing";

/** Begins anew with what is stored. A phone that ends the app has told it before that it is out of sight. */
function startApp({ build = "7" } = {}) {
  jest.resetModules();
  jest.doMock("expo-application", () => ({ nativeBuildVersion: build }));
  const { AppState } = jest.requireActual<typeof import("react-native")>("react-native");
  return {
    ...jest.requireActual<typeof import("@testing-library/react-native/pure")>(
      "@testing-library/react-native/pure",
    ),
    ...jest.requireActual<typeof import("./keepTyped")>("./keepTyped"),
    ...jest.requireActual<typeof import("./useForm")>("./useForm"),
    ...jest.requireActual<typeof import("@/chat/unsent")>("@/chat/unsent"),
    leave() {
      for (const [, tell] of jest.mocked(AppState.addEventListener).mock.calls) tell("background");
    },
  };
}

const openReview = ({ renderHook, useForm }: ReturnType<typeof startApp>) =>
  renderHook(() =>
    useForm({
      key: "review",
      goesWithPage: true,
      initial: { text: "", stars: 3 },
      send: () => new Promise(() => undefined),
    }),
  );

test("a form that a phone closed with the app is there for its reader, and nobody waits for what was sent", () => {
  const app = startApp();
  app.keepTypedOf("ada");
  const samePageInAnotherTab = openReview(app);
  const page = openReview(app);
  app.act(() => page.result.current.change({ text: "A slow start" }));
  samePageInAnotherTab.unmount();
  app.act(() => page.result.current.submit());
  app.leave();
  const { id } = page.result.current;
  page.unmount();
  expect(app.listBegun("review")).toEqual([]);

  const next = startApp();
  next.keepTypedOf("ada");
  const values = { text: "A slow start", stars: 3 };
  expect(openReview(next).result.current).toMatchObject({ id, values, isBusy: false });

  const others = startApp();
  others.keepTypedOf("ben");
  expect(others.listBegun("review")).toEqual([]);
  expect(startApp({ build: "8" }).listBegun("review")).toEqual([]);
});

test("what is typed in a chat outlasts the app, and what was on its way is in its field again", () => {
  const app = startApp();
  app.keepTypedOf("ada");
  app.changeUnsent("typed", { text: "Have you" });
  app.changeUnsent("sent", { text: "Hello" });
  const shown = { sender: null, body: "Hello", replyTo: null, question: null, positionPercent: 1 };
  app.takeOut("sent", { text: "Hello" }, makeShown(shown));
  app.leave();

  const next = startApp();
  expect(next.getUnsent("typed")).toEqual({ text: "Have you" });
  expect(next.getUnsent("sent")).toMatchObject({
    text: "Hello",
    failure: expect.stringMatching(/^Something went wrong/),
    tried: { message: { text: "Hello" } },
  });
  expect(next.getUnsent("sent").outgoing).toBeUndefined();
  next.keepTypedOf("ben");
  expect(next.getUnsent("typed")).toEqual({});
});
