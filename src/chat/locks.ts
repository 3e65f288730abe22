import { callRpc } from "@/backend/calls";
import { numberFrom } from "@/backend/readers";

/** What a reader can't see yet in the chat of a shared read, and how far they are in the book. */
export interface SharedReadLocks {
  lockedCount: number;
  /** Where the next hidden message opens. */
  nextUnlockPercent: number | null;
  myPosition: number;
  /** By their last word: who reads the book again isn't where they have been. */
  writingPlace: number;
  /** Where a message is put that names no place. */
  nextMessagePlace: number;
  sharedReadId: string;
  isEnded: boolean;
}

export interface SectionLock {
  sectionId: string;
  lockedCount: number;
}

/** Null in a chat that belongs to no shared read. */
export async function getSharedReadLocks(conversationId: string): Promise<SharedReadLocks | null> {
  const [row] = await callRpc("get_shared_read_locks", { p_conversation_id: conversationId });
  return row
    ? {
        lockedCount: row.locked_count,
        nextUnlockPercent: numberFrom(row.next_unlock_percent),
        myPosition: numberFrom(row.my_position) ?? 0,
        writingPlace: numberFrom(row.writing_place) ?? 0,
        nextMessagePlace: numberFrom(row.next_message_place) ?? 0,
        sharedReadId: row.shared_read_id,
        isEnded: row.is_ended,
      }
    : null;
}

/** In the order of the book; sections without hidden messages are left out. */
export async function getSharedReadSectionLocks(conversationId: string): Promise<SectionLock[]> {
  const args = { p_conversation_id: conversationId };
  const rows = await callRpc("get_shared_read_section_locks", args);
  return rows
    .filter((row) => row.locked_count > 0)
    .map((row) => ({ sectionId: row.section_id, lockedCount: row.locked_count }));
}
