import { ClubPollStarter } from "@/picks/polls/ClubPollStarter";

import { ClubBookOptions } from "../books/ClubBookOptions";
import { ReadingPlanSheets } from "../books/ReadingPlanSheets";
import { useUpNextOrder } from "../books/useUpNextOrder";
import type { ClubPartProps } from "../clubView";
import { ManageBooksSheet } from "./ManageBooksSheet";

/** What staff open over the page: the options of `view.optionsBook`, the sheet of all books, a new poll. */
export function ClubBookTools(part: ClubPartProps) {
  const { clubId, page, view, show } = part;
  const upNext = useUpNextOrder(part);
  // As it is now: it may have moved or gone since its options were opened.
  const optionsBook = page.books.find(({ id }) => id === view.optionsBook?.id);
  return (
    <>
      {view.isManagingBooks && <ManageBooksSheet {...part} upNext={upNext} />}
      {optionsBook && <ClubBookOptions {...part} book={optionsBook} upNext={upNext} />}
      <ReadingPlanSheets {...part} />
      {view.isStartingPoll && (
        <ClubPollStarter
          clubId={clubId}
          onClose={() => show({ isStartingPoll: false })}
          onShowPoll={() => show({ isStartingPoll: false, tab: "overview" })}
        />
      )}
    </>
  );
}
