import { useLocalSearchParams } from "expo-router";

import { BookDetailScreen } from "./BookDetailScreen";
import { BookPageFrame } from "./BookPageFrame";

/** A book's page. Turning to the next book of a shelf changes the parameter in place. */
export function BookScreen() {
  const { workId, shelf, editionId } = useLocalSearchParams<{
    workId: string;
    shelf?: string;
    editionId?: string;
  }>();
  return (
    <BookPageFrame workId={workId} isFromShelf={shelf === "1"}>
      <BookDetailScreen key={workId} workId={workId} editionId={editionId} />
    </BookPageFrame>
  );
}
