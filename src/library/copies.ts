import { allowRepeat, changedRow, dataOf, requireUserId } from "@/backend/calls";
import { supabase } from "@/backend/client";
import { makeRequestKey } from "@/backend/requestKey";
import { cutText } from "@/backend/text";

import { type BookFormat, toBookFormat } from "./formats";
import type { Sortable } from "./ownRow";

export const COPY_NOTES_MAX_LENGTH = 2000;

/** A copy on the reader's shelf. There may be several of one work. */
export interface OwnedCopy {
  id: string;
  editionId: string | null;
  format: BookFormat | null;
  isSigned: boolean;
  signedNote: string | null;
  editionNote: string | null;
  notes: string | null;
  /** The reader's own count for this copy. */
  pageCount: number | null;
  edition: { publisher: string | null; publishedYear: number | null } | null;
}

export interface OwnedCopyChanges {
  format?: BookFormat | null;
  isSigned?: boolean;
  signedNote?: string | null;
  editionNote?: string | null;
  notes?: string | null;
}

export interface NewOwnedCopy extends OwnedCopyChanges {
  id?: string;
  workId: string;
  editionId?: string | null;
}

/** What to select of a copy for `toOwnedCopy`, beside its edition. */
export const COPY_COLUMNS =
  "id,edition_id,format,is_signed,signed_note,edition_note,notes,page_count";

interface CopyRow {
  id: string;
  edition_id: string | null;
  format: string | null;
  is_signed: boolean;
  signed_note: string | null;
  edition_note: string | null;
  notes: string | null;
  page_count: number | null;
  editions: { publisher: string | null; published_year: number | null } | null;
}

export function toOwnedCopy(row: CopyRow): OwnedCopy {
  return {
    id: row.id,
    editionId: row.edition_id,
    format: toBookFormat(row.format),
    isSigned: row.is_signed,
    signedNote: row.signed_note,
    editionNote: row.edition_note,
    notes: row.notes,
    pageCount: row.page_count,
    edition: row.editions && {
      publisher: row.editions.publisher,
      publishedYear: row.editions.published_year,
    },
  };
}

/** A copy about which its owner has noted nothing yet. */
export function toPlainCopy(
  id: string,
  { editionId, format }: Pick<OwnedCopy, "editionId" | "format">,
): OwnedCopy {
  const noNotes = { isSigned: false, signedNote: null, editionNote: null, notes: null };
  return { id, editionId, format, ...noNotes, pageCount: null, edition: null };
}

/** The oldest first. */
export function orderCopies<Query extends Sortable<Query>>(
  copies: Query,
  referencedTable?: "owned_copies",
): Query {
  return copies.order("created_at", { referencedTable }).order("id", { referencedTable });
}

/** The signed-in reader's copies of the work, the oldest first. */
export async function getMyCopies(workId: string): Promise<OwnedCopy[]> {
  const userId = await requireUserId();
  const copies = supabase
    .from("owned_copies")
    .select(`${COPY_COLUMNS},editions(publisher,published_year)`)
    .eq("user_id", userId)
    .eq("work_id", workId);
  return dataOf(await orderCopies(copies)).map(toOwnedCopy);
}

/** Gives the new copy's id. One that is given as `id` and there already is the same copy, sent again. */
export async function addOwnedCopy({ id, ...copy }: NewOwnedCopy): Promise<string> {
  const userId = await requireUserId();
  const copyId = id ?? makeRequestKey();
  const reply = await supabase.from("owned_copies").insert({
    id: copyId,
    user_id: userId,
    work_id: copy.workId,
    edition_id: copy.editionId ?? null,
    format: copy.format ?? null,
    is_signed: copy.isSigned ?? false,
    signed_note: copy.signedNote || null,
    edition_note: copy.editionNote || null,
    notes: copy.notes || null,
  });
  allowRepeat(reply);
  return copyId;
}

/** Writes the whole set: what is left out is cleared. The edition stays. */
export async function updateOwnedCopy(copyId: string, copy: OwnedCopyChanges): Promise<void> {
  const userId = await requireUserId();
  const changes = {
    format: copy.format ?? null,
    is_signed: copy.isSigned ?? false,
    signed_note: (copy.isSigned && copy.signedNote?.trim()) || null,
    edition_note: copy.editionNote?.trim() || null,
    notes: copy.notes?.trim() || null,
  };
  changedRow(
    await supabase
      .from("owned_copies")
      .update(changes)
      .eq("id", copyId)
      .eq("user_id", userId)
      .select("id"),
  );
}

/** One that is gone already is what was wanted. */
export async function removeOwnedCopy(copyId: string): Promise<void> {
  dataOf(await supabase.from("owned_copies").delete().eq("id", copyId));
}

/** A copy also has what was noted of the edition while the book was wanted. The form makes one note of both. */
export function foldEditionNote(copy: Pick<OwnedCopy, "editionNote" | "notes">): string {
  const notes = [copy.editionNote, copy.notes].flatMap((note) => note?.trim() || []);
  return cutText(notes.join("\n"), COPY_NOTES_MAX_LENGTH);
}
