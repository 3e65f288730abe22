import { type ClubBook, getClubBooks, isClubMember } from "../clubs";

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
    // Whoever is out of the club by now sees none of its books.
    const isMember = await isClubMember(clubId).catch(() => false);
    if (!books || !isMember || !isDone(books)) throw error;
  }
}
