import { createBus } from "@/backend/events";

/** Something changed that the reminders of a reading schedule depend on, such as the reader's place. */
export const { subscribe: onReadingScheduleChanged, notify: notifyReadingScheduleChanged } =
  createBus();
