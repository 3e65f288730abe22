import { type Person, toPerson } from "@/account/person";
import { callRpc, changedRow, dataOf, requireUserId } from "@/backend/calls";
import { supabase } from "@/backend/client";
import { numberFrom } from "@/backend/readers";
import { notifyClubPollsChanged } from "@/clubs/changes";

/** Two people, friends in a group, everybody in a club, or those who read a book together. */
export type ConversationKind = "direct" | "group" | "club" | "shared_read";

/** What lists and pages both know of a chat. */
export interface Conversation {
  id: string;
  kind: ConversationKind;
  name: string | null;
  clubId: string | null;
  /** The other person of a direct chat; null when their account is gone. */
  other: Person | null;
  memberCount: number;
  isMuted: boolean;
  /** A stranger's message request, which waits for the reader's answer. */
  isRequest: boolean;
  /** The reader's own message request, not yet accepted. */
  isAwaitingReply: boolean;
}

export interface LastMessage {
  body: string | null;
  senderId: string;
  at: string;
  isDeleted: boolean;
  bookTitle: string | null;
}

export interface InboxEntry extends Conversation {
  lastMessage: LastMessage | null;
  unreadCount: number;
}

export interface ConversationDetails extends Conversation {
  isAdmin: boolean;
  canSend: boolean;
  storageBytes: number;
  storageLimitBytes: number;
  /** The oldest messages have begun to make room for new ones. */
  hasRemovedMessages: boolean;
}

export interface ConversationMember extends Person {
  isAdmin: boolean;
}

export interface UnreadSummary {
  unreadChats: number;
  requests: number;
}

export type InboxFolder = "inbox" | "requests";

interface ConversationRow {
  conversation_id: string;
  kind: string;
  name: string | null;
  club_id: string | null;
  other_user_id: string | null;
  other_username: string | null;
  other_display_name: string | null;
  other_avatar_path: string | null;
  member_count: number;
  is_muted: boolean;
  is_request: boolean;
  is_awaiting_reply: boolean;
}

function toConversation(row: ConversationRow): Conversation {
  return {
    id: row.conversation_id,
    kind: row.kind as ConversationKind,
    name: row.name,
    clubId: row.club_id,
    other: personFrom(
      row.other_user_id,
      row.other_username,
      row.other_display_name,
      row.other_avatar_path,
    ),
    memberCount: row.member_count,
    isMuted: row.is_muted,
    isRequest: row.is_request,
    isAwaitingReply: row.is_awaiting_reply,
  };
}

/** Null for an account that is gone. */
export function personFrom(
  id: string | null,
  username: string | null,
  displayName: string | null,
  avatarPath: string | null = null,
): Person | null {
  return id && username
    ? toPerson({ id, username, display_name: displayName, avatar_path: avatarPath })
    : null;
}

export async function getInbox(folder: InboxFolder): Promise<InboxEntry[]> {
  const rows = await callRpc("get_inbox", { p_folder: folder });
  return rows.map((row) => ({
    ...toConversation(row),
    lastMessage: row.last_message_at
      ? {
          body: row.last_message_body,
          senderId: row.last_message_sender_id,
          at: row.last_message_at,
          isDeleted: row.last_message_is_deleted,
          bookTitle: row.last_message_work_title,
        }
      : null,
    unreadCount: row.unread_count,
  }));
}

export async function getUnreadSummary(): Promise<UnreadSummary> {
  const [row] = await callRpc("get_unread_summary");
  return { unreadChats: row?.unread_chats ?? 0, requests: row?.requests ?? 0 };
}

/** Null when there is no such chat for this reader. */
export async function getConversation(id: string): Promise<ConversationDetails | null> {
  const [row] = await callRpc("get_conversation", { p_conversation_id: id });
  return row
    ? {
        ...toConversation(row),
        isAdmin: row.is_admin,
        canSend: row.can_send,
        storageBytes: numberFrom(row.message_bytes) ?? 0,
        storageLimitBytes: numberFrom(row.message_byte_limit) ?? 0,
        hasRemovedMessages: row.has_removed_messages,
      }
    : null;
}

export async function getConversationMembers(id: string): Promise<ConversationMember[]> {
  const rows = await callRpc("get_conversation_members", { p_conversation_id: id });
  return rows.map((row) => ({ ...toPerson(row), isAdmin: row.is_admin }));
}

export async function getClubConversationId(clubId: string): Promise<string | null> {
  const chat = supabase.from("conversations").select("id").eq("club_id", clubId).maybeSingle();
  return dataOf(await chat)?.id ?? null;
}

/** The chat with one other reader, found or begun. With somebody who is no friend it begins as a request. */
export async function startDirectChat(userId: string): Promise<string> {
  return callRpc("create_conversation", { p_member_ids: [userId] });
}

/** The same request again begins no second group. */
export async function createGroupChat(
  requestId: string,
  memberIds: readonly string[],
  name: string,
): Promise<string> {
  return callRpc("create_conversation", {
    p_id: requestId,
    p_member_ids: memberIds,
    p_group_name: name.trim(),
  });
}

export async function acceptMessageRequest(id: string): Promise<void> {
  await callRpc("accept_message_request", { p_conversation_id: id });
}

/** Takes the request away for both people. */
export async function declineMessageRequest(id: string): Promise<void> {
  await callRpc("decline_message_request", { p_conversation_id: id });
}

export async function markConversationRead(id: string): Promise<void> {
  await callRpc("mark_conversation_read", { p_conversation_id: id });
}

export async function setConversationMuted(id: string, isMuted: boolean): Promise<void> {
  await callRpc("set_conversation_muted", { p_conversation_id: id, p_is_muted: isMuted });
  // A muted club doesn't remind of its polls either.
  notifyClubPollsChanged();
}

export async function renameGroup(id: string, name: string): Promise<void> {
  const renamed = supabase
    .from("conversations")
    .update({ name: name.trim() || null })
    .eq("id", id);
  changedRow(await renamed.select("id"));
}

export async function addGroupMembers(id: string, memberIds: readonly string[]): Promise<void> {
  await callRpc("add_group_members", { p_conversation_id: id, p_member_ids: memberIds });
}

/** One who has left already stays out. */
export async function leaveConversation(id: string): Promise<void> {
  const userId = await requireUserId();
  const members = supabase.from("conversation_members").delete();
  dataOf(await members.eq("conversation_id", id).eq("user_id", userId));
}
