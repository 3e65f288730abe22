import { act, screen } from "@testing-library/react-native";
import { renderRouter } from "expo-router/testing-library";
import { StatusBar } from "react-native";

import { setAppearancePreference } from "@/ui/displayPreferences";

test("the phone's clock can be read in either appearance", async () => {
  const setBarStyle = jest.spyOn(StatusBar, "setBarStyle");
  renderRouter("./src/app", { initialUrl: "/" });
  jest.useRealTimers(); // The renderer brings false ones.
  await screen.findByText("Sign in to your account");
  expect(setBarStyle).toHaveBeenLastCalledWith("light-content");
  act(() => setAppearancePreference("light"));
  expect(setBarStyle).toHaveBeenLastCalledWith("dark-content");
}, 60_000);
