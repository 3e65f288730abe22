import { fireEvent, screen, waitFor } from "@testing-library/react-native";
import { renderRouter } from "expo-router/testing-library";

import { getMySettings } from "@/people/mySettings";

import { loseRequests } from "../../../local/testing/network";
import { addReader, befriend, type Reader, signInAs } from "../../../local/testing/readers";
import { addWork } from "../../../supabase/tests/rows";
import { dismissNotificationsPrompt, isNotificationsPromptDismissed } from "../pushRegistration";
import { getWelcomeState, markTipSeen } from "./welcomeState";

const mockAsk = jest.fn();
jest.mock("../platform", () => ({
  ...jest.requireActual<object>("../platform"),
  canUseNotifications: true,
  getNotificationPermission: async () => "undetermined",
  requestNotificationPermission: () => mockAsk() as unknown,
}));

const find = (text: string) => waitFor(() => screen.getByText(text));
// Compared here, since a failed `expect` writes the whole element out, at each try.
const findGone = (text: string) =>
  waitFor(() => expect(screen.queryByText(text) === null).toBe(true));
const press = (text: string) => fireEvent.press(screen.getByText(text));

async function startApp(reader: Reader): Promise<void> {
  await signInAs(reader);
  renderRouter("./src/app", { initialUrl: "/" });
  jest.useRealTimers(); // The renderer brings false ones.
}

afterEach(() => jest.restoreAllMocks());

test("a welcome that can't be saved stays until it is, and then ends for good", async () => {
  dismissNotificationsPrompt();
  await startApp(await addReader());
  await find("Welcome to Quillmere");
  const losing = loseRequests("discover_preferences");
  fireEvent.press(screen.getByRole("checkbox", { name: /^On my own/ }));
  press("Continue");
  await find("Couldn't save that. Please try again.");
  expect(screen.getByText("Welcome to Quillmere")).toBeTruthy();

  losing.mockRestore();
  press("Continue");
  await findGone("Welcome to Quillmere");
  expect(screen.queryByText("What's new")).toBeNull();
  screen.unmount();
  expect(await getMySettings()).toMatchObject({
    showFriendActivity: false,
    showClubActivity: false,
  });
  expect(await getWelcomeState()).toMatchObject({
    welcomeSeen: true,
    cardDismissed: true,
    whatsNewSeen: 2,
  });
}, 60_000);

test("after an update comes the news, once, and friends are offered a read together", async () => {
  dismissNotificationsPrompt();
  const [ada, ben] = [await addReader(), await addReader()];
  await befriend(ada, ben);
  const { id } = await addWork({ title: "Emma" });
  const reading = {
    p_work_id: id,
    p_status: "reading",
    p_on: new Date().toISOString().slice(0, 10),
  };
  expect((await ada.client.rpc("set_reading_status", reading)).error).toBeNull();
  await signInAs(ada);
  await markTipSeen("welcome", "whats_new_1");
  await startApp(ada);

  await find("Since your last update:");
  press("Got it");
  await findGone("Since your last update:");
  await find("Read Emma with a friend?");
  screen.unmount();
  await waitFor(async () => expect((await getWelcomeState())?.whatsNewSeen).toBe(2));

  // What stood there last has its place again before anything is read.
  loseRequests("get_welcome_state");
  await startApp(ada);
  await find("Read Emma with a friend?");
  screen.unmount();
}, 60_000);

test.each([
  ["granted", "Turn on"],
  ["denied", "Turn on"],
  [null, "Not now"],
])(
  "once answered (%s), notifications are offered no more",
  async (permission, answer) => {
    localStorage.removeItem("quillmere.notifications-prompt");
    mockAsk.mockResolvedValueOnce(permission);
    const reader = await addReader();
    await signInAs(reader);
    await markTipSeen("welcome", "read_together_card", "whats_new_2");
    await startApp(reader);
    await find("Turn on notifications?");
    press(answer);
    await findGone("Turn on notifications?");
    screen.unmount(); // Its lists would still draw after the test.
    expect(isNotificationsPromptDismissed()).toBe(true);
  },
  60_000,
);
