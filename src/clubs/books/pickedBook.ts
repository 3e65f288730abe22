import { importBook } from "@/catalog/imports";
import { importIsbn } from "@/catalog/scan/importIsbn";

/** A chosen book, by what its source knows it by. */
export type ClubBookChoice =
  | { workId: string }
  /** As Open Library gives it: "/works/OL27448W". */
  | { openLibraryWorkId: string }
  | { isbn: string };

/** The catalog's id of the chosen book, which comes into the catalog first if it isn't there yet. */
export async function getPickedWorkId(choice: ClubBookChoice): Promise<string> {
  if ("workId" in choice) return choice.workId;
  const { workId } = await ("isbn" in choice ? importIsbn(choice.isbn) : importBook(choice));
  return workId;
}
