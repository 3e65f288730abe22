import { fireEvent, render, screen, waitFor } from "@testing-library/react-native";
import { Linking } from "react-native";

import { AcknowledgementsScreen } from "./AcknowledgementsScreen";

jest.mock("expo-router", () => jest.requireActual<object>("../../../local/testing/focusedPage"));

test("every notice is there, and a link that can't be opened says so", async () => {
  render(<AcknowledgementsScreen />);
  expect(screen.getByText(/retrieved since November 11, 2026\./)).toBeTruthy();
  expect(await screen.findByText(/^Copyright 2018 The Fraunces Project Authors/)).toBeTruthy();
  expect(screen.getByText(/PREAMBLE[^]*DISCLAIMER/)).toBeTruthy();

  expect(screen.queryByText(/Copyright \(c\) Meta Platforms/)).toBeNull();
  fireEvent.press(screen.getByRole("button", { name: /\breact-native,/ }));
  expect(screen.getByText(/Copyright \(c\) Meta Platforms/)).toBeTruthy();

  const open = jest.spyOn(Linking, "openURL").mockRejectedValueOnce(new TypeError("no browser"));
  fireEvent.press(screen.getByRole("button", { name: "About JMdict" }));
  const message = "Something went wrong. Please try again.";
  expect(await screen.findByText(message)).toBeTruthy();
  open.mockResolvedValueOnce(true);
  fireEvent.press(screen.getByRole("button", { name: "License" }));
  await waitFor(() => expect(screen.queryByText(message)).toBeNull());
});
