import { allowRepeat, callRpc, changedRow, dataOf } from "@/backend/calls";
import { supabase } from "@/backend/client";

/** What the club's hosts ask about a section. Readers see it once they have read that far. */
export interface DiscussionQuestion {
  id: string;
  sectionId: string;
  body: string;
  authorId: string | null;
  createdAt: string;
}

/** In the units in which a text field counts its limit. */
export const QUESTION_MAX_LENGTH = 500;
export const QUESTIONS_PER_SECTION = 5;

const QUESTION_ERRORS = {
  question_limit: "readingSchedule.questions.errors.limit",
  no_row_changed: "readingSchedule.questions.errors.notYours",
} as const;

export function isValidQuestionBody(text: string): boolean {
  const { length } = text.trim();
  return length >= 1 && length <= QUESTION_MAX_LENGTH;
}

/** The oldest first. */
export async function getDiscussionQuestions(
  sectionIds: readonly string[],
): Promise<DiscussionQuestion[]> {
  if (sectionIds.length === 0) return [];
  const questions = supabase
    .from("club_discussion_questions")
    .select("id,club_book_section_id,body,author_id,created_at")
    .in("club_book_section_id", sectionIds)
    .order("created_at");
  return dataOf(await questions, QUESTION_ERRORS).map((row) => ({
    id: row.id,
    sectionId: row.club_book_section_id,
    body: row.body,
    authorId: row.author_id,
    createdAt: row.created_at,
  }));
}

/** How many questions each section has, also those that the reader hasn't come to. */
export async function getSharedReadQuestionCounts(
  sharedReadId: string,
): Promise<Map<string, number>> {
  const rows = await callRpc("get_shared_read_question_counts", { p_shared_read_id: sharedReadId });
  return new Map(
    rows.filter((row) => row.question_count > 0).map((row) => [row.section_id, row.question_count]),
  );
}

/** The same id again adds nothing more, but takes the text as it is now. */
export async function addDiscussionQuestion(
  id: string,
  sectionId: string,
  body: string,
): Promise<void> {
  const row = { id, club_book_section_id: sectionId, body: body.trim() };
  const reply = await supabase.from("club_discussion_questions").insert(row);
  if (allowRepeat(reply, QUESTION_ERRORS)) await editDiscussionQuestion(id, body);
}

export async function editDiscussionQuestion(id: string, body: string): Promise<void> {
  const edited = supabase
    .from("club_discussion_questions")
    .update({ body: body.trim() })
    .eq("id", id);
  changedRow(await edited.select("id"), QUESTION_ERRORS);
}

/** One that is gone already is no failure. */
export async function deleteDiscussionQuestion(id: string): Promise<void> {
  dataOf(await supabase.from("club_discussion_questions").delete().eq("id", id), QUESTION_ERRORS);
}
