import { act, fireEvent, screen } from "@testing-library/react-native";
import { router, Stack } from "expo-router";
import { renderRouter } from "expo-router/testing-library";
import { Text } from "react-native";

import { LeaveQuestion } from "./UnsavedChangesGuard";

test("of several pages that would close all stay guarded once one is kept", () => {
  const typed = (text: string) =>
    function TypedPage() {
      return (
        <>
          <Text>{text}</Text>
          <LeaveQuestion isNeeded message={`${text} would be lost.`} />
        </>
      );
    };
  const pages = { index: () => <Text>Start</Text>, one: typed("One"), two: typed("Two") };
  renderRouter({ _layout: () => <Stack />, ...pages });
  act(() => router.push("/one"));
  act(() => router.push("/two"));

  // The page below asks from behind the one on top.
  const find = (text: string) => screen.getByText(text, { includeHiddenElements: true });
  act(() => router.dismissAll());
  fireEvent.press(find("Discard changes"));
  act(() => jest.runAllTimers());
  fireEvent.press(find("Keep editing"));
  act(() => router.back());
  find("Two would be lost.");
});
