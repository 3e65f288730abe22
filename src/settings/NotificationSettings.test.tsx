import {
  act,
  fireEvent,
  render,
  screen,
  waitFor,
  waitForElementToBeRemoved,
} from "@testing-library/react-native";
import { AppState } from "react-native";

import { onClubPollsChanged } from "@/clubs/changes";
import { onReadingScheduleChanged } from "@/library/scheduleEvents";
import type { NotificationData } from "@/notifications/notificationData";
import {
  DEFAULT_NOTIFICATION_PREFERENCES,
  getNotificationPreferences,
  saveNotificationPreferences,
} from "@/notifications/notificationService";
import { MEETING_REMINDER_KIND } from "@/notifications/reminderPlans";

import { addReader, signInAs } from "../../local/testing/readers";
import { NotificationSettings } from "./NotificationSettings";

const mockPhone = {
  permission: "granted",
  answer: "granted",
  waiting: [] as { id: string; data: NotificationData }[],
};
jest.mock("@/notifications/platform", () => ({
  canUseNotifications: true,
  getNotificationPermission: async () => mockPhone.permission,
  requestNotificationPermission: async () => (mockPhone.permission = mockPhone.answer),
  getPushToken: async () => null,
  openNotificationSettings: async () => undefined,
  listScheduledNotifications: async () => mockPhone.waiting,
  cancelScheduledNotifications: async (ids: string[]) => {
    mockPhone.waiting = mockPhone.waiting.filter(({ id }) => !ids.includes(id));
  },
}));
jest.mock("expo-router", () => jest.requireActual<object>("../../local/testing/focusedPage"));

const getSwitch = (name: string) => screen.getByRole("switch", { name });
const readStored = () => act(() => getNotificationPreferences());

async function openSection(phone: Partial<typeof mockPhone> = {}) {
  Object.assign(mockPhone, { permission: "granted", answer: "granted", waiting: [] }, phone);
  await signInAs(await addReader());
  render(<NotificationSettings />);
  await waitFor(() => expect(getSwitch("Messages")).toBeEnabled());
}

/** How often the reminders of sections and polls were told to plan anew. */
function countPlanning() {
  const counts = { sections: 0, polls: 0 };
  onReadingScheduleChanged(() => (counts.sections += 1));
  onClubPollsChanged(() => (counts.polls += 1));
  return counts;
}

test("a switch shows at once, and returns when it can't be saved", async () => {
  await openSection();
  const planned = countPlanning();
  const send = globalThis.fetch;
  let refuse = (_: Error) => {};
  const fetch = jest.spyOn(globalThis, "fetch").mockImplementation((address, request) => {
    if (request?.method !== "POST") return send(address, request);
    return new Promise((_, reject) => (refuse = reject));
  });

  fireEvent.press(getSwitch("Section due dates"));
  expect(getSwitch("Section due dates")).not.toBeChecked();
  expect(getSwitch("Messages")).toBeDisabled();
  await waitFor(() => expect(fetch.mock.calls.some(([, to]) => to?.method === "POST")).toBe(true));
  refuse(new Error("offline"));

  expect(await screen.findByText("Couldn't save that. Try again.")).toBeTruthy();
  expect(getSwitch("Section due dates")).toBeChecked();
  expect(planned).toEqual({ sections: 0, polls: 0 });

  fetch.mockRestore();
  fireEvent.press(getSwitch("Section due dates"));
  await waitFor(() => expect(getSwitch("Messages")).toBeEnabled());
  expect(screen.queryByText("Couldn't save that. Try again.")).toBeNull();
  expect(planned).toEqual({ sections: 1, polls: 0 });
  expect((await readStored()).hasSectionReminders).toBe(false);
});

test("a switch leaves alone what another device chose since, and takes its reminders away", async () => {
  await openSection({ waiting: [{ id: "tea", data: { kind: MEETING_REMINDER_KIND } }] });
  const chosenElsewhere = { ...DEFAULT_NOTIFICATION_PREFERENCES, hasFriendPushes: false };
  await act(() => saveNotificationPreferences(chosenElsewhere));

  fireEvent.press(getSwitch("Meeting reminders"));
  await waitFor(() => expect(getSwitch("Friend requests")).not.toBeChecked());
  expect(await readStored()).toEqual({ ...chosenElsewhere, hasMeetingReminders: false });
  await waitFor(() => expect(mockPhone.waiting).toEqual([]));
});

test("the phone's permission is asked for, and followed when the reader comes back", async () => {
  const listen = jest.spyOn(AppState, "addEventListener");
  await openSection({ permission: "undetermined", answer: "denied" });
  const planned = countPlanning();
  const comeBack = () =>
    act(async () => listen.mock.calls.forEach(([, onChange]) => onChange("active")));

  fireEvent.press(await screen.findByRole("button", { name: "Turn on notifications" }));
  expect(await screen.findByRole("button", { name: "Open phone settings" })).toBeTruthy();
  expect(screen.queryByRole("button", { name: "Turn on notifications" })).toBeNull();
  expect(planned).toEqual({ sections: 0, polls: 0 });

  mockPhone.permission = "granted";
  await comeBack();
  expect(screen.queryByRole("button")).toBeNull();

  Object.assign(mockPhone, { permission: "undetermined", answer: "granted" });
  await comeBack();
  fireEvent.press(await screen.findByRole("button", { name: "Turn on notifications" }));
  await waitForElementToBeRemoved(() => screen.queryByRole("button"));
  expect(planned).toEqual({ sections: 1, polls: 1 });
});
