import { isUuid } from "@/backend/readers";

/** What a notification is about: the first six are pushes, the phone plans the others by itself. */
export type NotificationKind =
  | "message"
  | "message_request"
  | "friend_request"
  | "friend_accepted"
  | "club_announcement"
  | "club_poll"
  | "meeting_reminder"
  | "poll_reminder"
  | "section_reminder";

/** What a notification carries. It comes from outside: nothing of it is sure to be there. */
export interface NotificationData {
  kind?: NotificationKind;
  conversationId?: string;
  username?: string;
  clubId?: string;
  sharedReadId?: string;
  meetingId?: string;
  pollId?: string;
  /** Of the zone for which the phone planned it, in minutes. */
  zoneOffset?: number;
}

const USERNAME = /^[a-z0-9._-]{1,30}$/;

/** The page that a tap opens, inside its own tab; null when there is none. */
export function getNotificationRoute(data: NotificationData): string | null {
  const { kind, conversationId, username, clubId, sharedReadId } = data;
  switch (kind) {
    case "message":
    case "message_request":
      return isUuid(conversationId) ? `/(tabs)/(messages)/chat/${conversationId}` : null;
    case "friend_request":
    case "friend_accepted":
      return typeof username === "string" && USERNAME.test(username)
        ? `/(tabs)/(profile)/u/${username}`
        : null;
    case "club_announcement":
    case "club_poll":
    case "meeting_reminder":
    case "poll_reminder":
      return isUuid(clubId) ? `/(tabs)/(clubs)/clubs/${clubId}` : null;
    case "section_reminder":
      return isUuid(sharedReadId) ? `/(tabs)/(clubs)/read-together/${sharedReadId}` : null;
    default:
      return null;
  }
}

/** Whether a notification shows while the app is open: not about the chat that is on screen. */
export function shouldShowWhileOpen(
  { conversationId }: NotificationData,
  openConversationId: string | null,
): boolean {
  return openConversationId === null || conversationId !== openConversationId;
}
