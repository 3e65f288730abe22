import { fireEvent, render, screen } from "@testing-library/react-native";

import { addReader, signInAs, sql } from "../../local/testing/readers";
import { EditProfileScreen } from "./EditProfileScreen";
import { getMyProfileDetails } from "./myProfile";
import { getMyProfileSections, setMyProfileSections } from "./profileSections";

jest.mock("expo-router", () => jest.requireActual<object>("../../local/testing/focusedPage"));

test("a save leaves alone what another device has changed since", async () => {
  const reader = await addReader();
  await signInAs(reader);
  render(<EditProfileScreen />);
  fireEvent.changeText(await screen.findByLabelText("Name"), "Ada");
  fireEvent.changeText(screen.getByLabelText("Showcase title"), "Read these");

  await sql("update profiles set bio = 'On trains.' where id = $1", [reader.id]);
  const stored = await getMyProfileSections();
  await setMyProfileSections({ ...stored, isShowcaseShown: false, featuredListLook: "covers" });

  fireEvent.press(screen.getByRole("button", { name: "Save" }));
  await screen.findByText("Saved");
  expect(await getMyProfileDetails()).toMatchObject({ displayName: "Ada", bio: "On trains." });

  fireEvent.press(screen.getByRole("button", { name: "Save sections" }));
  await screen.findByText("Sections saved");
  expect(await getMyProfileSections()).toMatchObject({
    showcaseTitle: "Read these",
    isShowcaseShown: false,
    featuredListLook: "covers",
  });
});
