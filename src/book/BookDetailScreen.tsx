import { useTranslation } from "@/backend/i18n";
import { getShelfBook } from "@/library/shelfOrder";
import { EmptyNote } from "@/ui/EmptyNote";
import { LoadingOrError } from "@/ui/LoadingOrError";
import { Screen } from "@/ui/Screen";

import { BookPageContext, type ShelfSection, useBookPageState } from "./bookPage";
import { BookPagePlaceholder } from "./BookPagePlaceholder";
import { BookSections } from "./BookSections";
import { type PageState, usePageData } from "./usePageData";

interface BookDetailScreenProps {
  workId: string;
  editionId?: string;
}

export function BookDetailScreen({ workId, editionId }: BookDetailScreenProps) {
  const { t } = useTranslation();
  const { data, isLoading, ...page } = usePageData(workId, editionId);

  if (data) {
    // Whoever scanned a copy may want to add it.
    return <LoadedBook page={{ ...page, data }} firstSection={editionId ? "collection" : null} />;
  }
  if (data === null) {
    return (
      <Screen>
        <EmptyNote>{t("book.unavailable")}</EmptyNote>
      </Screen>
    );
  }
  if (!page.error) return <BookPagePlaceholder book={getShelfBook(workId)} />;
  return (
    <Screen>
      <LoadingOrError error={isLoading ? null : page.error} onRetry={() => void page.reload()} />
    </Screen>
  );
}

function LoadedBook(props: { page: PageState; firstSection: ShelfSection | null }) {
  const page = useBookPageState(props.page, props.firstSection);
  return (
    <BookPageContext value={page}>
      <BookSections />
    </BookPageContext>
  );
}
