import { type ClubBook, getClubBooks } from "../clubs";

/**
 * Changes the books of a club. An answer may be lost on its way back: a failure is none when the
 * books show that the change is there.
 */
export async function changeClubBooks(
  clubId: string,
  change: () => Promise<void>,
  isDone: (books: ClubBook[]) => boolean,
): Promise<void> {
  try {
    await change();
  } catch (error) {
    const books = await getClubBooks(clubId).catch(() => null);
    if (!books || !isDone(books)) throw error;
  }
}
