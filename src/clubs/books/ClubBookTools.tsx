import type { ClubPartProps } from "../page/clubView";
import { ClubBookOptions } from "./ClubBookOptions";
import { ManageBooksSheet } from "./ManageBooksSheet";
import { ReadingPlanSheets } from "./ReadingPlanSheets";
import { useUpNextOrder } from "./useUpNextOrder";

/** What staff open over the page: the options of `view.optionsBook`, and the sheet of all books. */
export function ClubBookTools(part: ClubPartProps) {
  const { page, view } = part;
  const upNext = useUpNextOrder(part);
  // As it is now: it may have moved or gone since its options were opened.
  const optionsBook = page.books.find(({ id }) => id === view.optionsBook?.id);
  return (
    <>
      {view.isManagingBooks && <ManageBooksSheet {...part} upNext={upNext} />}
      {optionsBook && <ClubBookOptions {...part} book={optionsBook} upNext={upNext} />}
      <ReadingPlanSheets {...part} />
    </>
  );
}
