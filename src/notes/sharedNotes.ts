import { type Person, toPerson } from "@/account/person";
import { callRpc } from "@/backend/calls";
import type { Page } from "@/ui/hooks";

import type { BookNote, NoteKind } from "./noteRules";

const SHARED_NOTES_PAGE_SIZE = 10;

/** What another reader lets this one read. */
export interface SharedNote extends Pick<
  BookNote,
  "id" | "kind" | "body" | "quoteText" | "page" | "hasSpoilers" | "createdAt"
> {
  author: Person;
  isFriend: boolean;
}

/** The notes and quotes that others share on a book, the newest first. */
export async function getBookSharedNotes(workId: string, offset = 0): Promise<Page<SharedNote>> {
  const rows = await callRpc("get_book_shared_notes", {
    p_work_id: workId,
    // One more than is shown tells whether there are more.
    p_limit: SHARED_NOTES_PAGE_SIZE + 1,
    p_offset: offset,
  });
  const notes = rows.map((row) => ({
    id: row.id,
    author: toPerson({ ...row, id: row.user_id }),
    isFriend: row.is_friend,
    kind: row.kind as NoteKind,
    body: row.body,
    quoteText: row.quote_text,
    page: row.page,
    hasSpoilers: row.has_spoilers,
    createdAt: row.created_at,
  }));
  return {
    items: notes.slice(0, SHARED_NOTES_PAGE_SIZE),
    hasMore: notes.length > SHARED_NOTES_PAGE_SIZE,
  };
}
