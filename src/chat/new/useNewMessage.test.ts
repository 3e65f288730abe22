import { renderHook, waitFor } from "@testing-library/react-native";

import { addReader, befriend, signInAs } from "../../../local/testing/readers";
import { useRecipients } from "./useNewMessage";

jest.mock("expo-router", () => ({ useFocusEffect: jest.fn() }));
jest.mock("@/navigation/navigation", () => ({}));

test("a group finds each friend, however many others have the same name", async () => {
  const [ada, friend] = await Promise.all([
    addReader(),
    addReader({ username: "zora", displayName: "Anna Zorn" }),
    // As many as one search finds.
    ...Array.from({ length: 20 }, (_, index) => addReader({ username: `anna${index + 10}` })),
  ]);
  await befriend(ada, friend);
  await signInAs(ada);

  const group = renderHook(() => useRecipients(ada.id, "anna", true)).result;
  await waitFor(() => expect(group.current.people).toHaveLength(1));
  expect(group.current.people?.[0]?.id).toBe(friend.id);

  const single = renderHook(() => useRecipients(ada.id, "@anna", false)).result;
  await waitFor(() => expect(single.current.people).toHaveLength(20));
  expect(single.current.people?.some(single.current.isFriend)).toBe(false);
});
