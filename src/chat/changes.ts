import { createBus } from "@/backend/events";

/** After this device changed something that the inbox or the unread badge shows. */
export const { subscribe: onChatStateChanged, notify: notifyChatStateChanged } = createBus();
