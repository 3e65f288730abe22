import { act, renderHook, waitFor } from "@testing-library/react-native";

import { loseAnswers } from "../../../local/testing/network";
import { addFriends, signInAs } from "../../../local/testing/readers";
import { addWork } from "../../../supabase/tests/rows";
import { getInbox } from "../conversations";
import { listSendTargets, type SendTarget } from "./sendTargets";
import { useSendBook } from "./useSendBook";

const mockPage = { replace: jest.fn(), close: jest.fn() };
jest.mock("@/navigation/navigation", () => ({ useOwnPage: () => mockPage }));

// Each try asks the backend several times.

test("only those whom the book didn't reach stay chosen, and get it with the next try", async () => {
  const [ada, ben, clara] = await addFriends(3);
  if (!ada || !ben || !clara) throw new Error("There are three.");
  await signInAs(ada);
  const person = ({ id, username }: typeof ada) => ({
    id,
    username,
    displayName: null,
    avatarUrl: null,
  });
  const [toBen, toClara] = listSendTargets([], [ben, clara].map(person), []).friends as [
    SendTarget,
    SendTarget,
  ];
  let isLost = true;
  const losing = {
    ...toClara,
    open: () => (isLost ? Promise.reject(new Error("message request is waiting")) : toClara.open()),
  };

  const work = await addWork({ title: "Emma" });
  const { result, rerender } = renderHook((note: string) => useSendBook(work.id, note, null), {
    initialProps: " For you. ",
  });
  act(() => result.current.toggle(toBen));
  act(() => result.current.toggle(losing));
  act(() => result.current.send());
  await waitFor(() =>
    expect(result.current.error).toBe("Couldn't send to 1 chat. The others went through."),
  );
  expect(result.current.chosen).toEqual([losing]);

  act(() => result.current.send());
  await waitFor(() => expect(result.current.error).toMatch(/^Your request is waiting for reader/));

  // It arrives, but the answer is lost, and the note is changed before the next try.
  isLost = false;
  const connection = loseAnswers("/messages");
  act(() => result.current.send());
  await waitFor(() => expect(result.current.error).toMatch(/^Something went wrong/));
  connection.mockRestore();
  rerender("For you, too.");
  act(() => result.current.send());
  await waitFor(() => expect(mockPage.replace).toHaveBeenCalled());
  const inbox = await getInbox("inbox");
  expect(inbox.map(({ other, lastMessage }) => [other?.id, lastMessage?.body])).toEqual([
    [clara.id, "For you, too."],
    [ben.id, "For you."],
  ]);
});
