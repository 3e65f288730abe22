/*
 * Shows paged lists behind tabs: decisions to read, the reader's covers, the reader's suggestions
 * and, for reviewers, the queue of covers to decide. Every list is held by a hook in the screen
 * itself, while only the chosen tab's list is rendered, so changing tabs swaps the view and not
 * the data. Marking an update as read and deciding on a cover both change the loaded items
 * directly; a decision then reloads all lists. Whether the reader may review is loaded as well,
 * and it governs the extra tab and the queue's requests.
 */
import { useState } from "react";
import { StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { ErrorText } from "@/ui/ErrorText";
import { useLoad, usePagedList } from "@/ui/hooks";
import { LoadingOrError } from "@/ui/LoadingOrError";
import { PagedList } from "@/ui/PagedList";
import { Screen } from "@/ui/Screen";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { ViewTabs } from "@/ui/ViewTabs";

import type { CatalogCursor, CatalogItem, CatalogPage } from "../catalogPages";
import {
  type CatalogUpdate,
  type CoverSubmission,
  getCanReviewCovers,
  getCatalogUpdatesPage,
  getCoverSubmissionsPage,
  getReviewQueuePage,
  type ReviewSubmission,
} from "../catalogUpdates";
import { getMyCorrectionsPage, type MyCorrection } from "../corrections/corrections";
import { CorrectionItem } from "./CorrectionItem";
import { CoverItem } from "./CoverItem";
import { SubmissionReview } from "./SubmissionReview";
import { UpdateItem } from "./UpdateItem";
import { useMarkRead } from "./useMarkRead";

type Tab = "notifications" | "submissions" | "suggestions" | "review";

/** What became of the reader's covers and suggestions and, for reviewers, the covers that wait for them. */
export function CatalogUpdatesScreen() {
  const { t } = useTranslation();
  const [chosenTab, setChosenTab] = useState<Tab>("notifications");
  const rights = useLoad(getCanReviewCovers, [], {
    on: "focus",
    fallback: t("book.covers.failed"),
  });
  // While the answer is loading or has failed without data, the reader counts as no reviewer.
  const isReviewer = rights.data === true;
  // Derived and not written back: someone whose right is gone sees the notifications, and is back
  // in the queue if the right returns, because `chosenTab` still says "review".
  const tab = chosenTab === "review" && !isReviewer ? "notifications" : chosenTab;

  const updates = useCatalogList<CatalogUpdate>(getCatalogUpdatesPage);
  const covers = useCatalogList<CoverSubmission>(getCoverSubmissionsPage);
  const corrections = useCatalogList<MyCorrection>(getMyCorrectionsPage);
  // Hooks can't be called conditionally, so this list exists for everyone; without the right it
  // answers with an empty page and asks the backend nothing. `isReviewer` is passed a second time
  // as `refresh`, since the first page may have been read before the right was known.
  const queue = useCatalogList<ReviewSubmission>(
    async (cursor) => (isReviewer ? getReviewQueuePage(cursor) : NOTHING),
    isReviewer,
  );
  // Gets the updater of the notifications list, so a row turns to read in place without loading
  // the list again.
  const reading = useMarkRead(updates.update);
  // Kept here and not in the row, because the row that reports the problem is removed at the same
  // moment.
  const [queueProblem, setQueueProblem] = useState<string | null>(null);

  const tabs: { value: Tab; label: string }[] = [
    { value: "notifications", label: t("book.covers.updates") },
    { value: "submissions", label: t("book.covers.yourSubmissions") },
    { value: "suggestions", label: t("book.corrections.mine") },
  ];
  if (isReviewer) tabs.push({ value: "review", label: t("book.covers.reviewQueue") });

  // The same header goes into whichever list is shown, so the tabs stay reachable on each of them,
  // also when the list is empty.
  const toProps = (list: { isLoadingMore: boolean }) => ({
    emptyText: t("book.covers.noUpdates"),
    moreLabel: t(list.isLoadingMore ? "book.covers.loadingMore" : "book.covers.loadMore"),
    header: (
      <View style={styles.header}>
        <ThemedText type="small" themeColor="textSecondary">
          {t("book.covers.updatesIntro")}
        </ThemedText>
        <ViewTabs value={tab} options={tabs} onChange={setChosenTab} />
        {rights.error && !rights.isLoading && (
          <LoadingOrError error={rights.error} onRetry={() => void rights.reload()} />
        )}
        {tab === "review" && <ErrorText message={queueProblem} />}
      </View>
    ),
  });

  // Covers the lists behind the other tabs too, so that none of them goes on showing what was
  // loaded before the decision.
  function reloadAll(): void {
    for (const list of [updates, covers, corrections, queue]) void list.reload();
  }

  function renderList() {
    switch (tab) {
      case "notifications":
        return (
          <PagedList
            {...toProps(updates)}
            list={updates}
            keyExtractor={idOf}
            renderItem={({ item }) => <UpdateItem update={item} reading={reading} />}
          />
        );
      case "submissions":
        return (
          <PagedList
            {...toProps(covers)}
            list={covers}
            keyExtractor={idOf}
            renderItem={({ item }) => <CoverItem submission={item} />}
          />
        );
      case "suggestions":
        return (
          <PagedList
            {...toProps(corrections)}
            list={corrections}
            keyExtractor={idOf}
            renderItem={({ item }) => <CorrectionItem correction={item} />}
          />
        );
      case "review":
        return (
          <PagedList
            {...toProps(queue)}
            list={queue}
            keyExtractor={idOf}
            renderItem={({ item }) => (
              <SubmissionReview
                submission={item}
                onDecided={(problem) => {
                  // Null after a decision that went through, which also clears the message of an
                  // earlier row.
                  setQueueProblem(problem);
                  // Taken out before the reload starts, so that the decided cover can't be decided
                  // again while the new page is on its way.
                  queue.update((items) => items.filter(({ id }) => id !== item.id));
                  reloadAll();
                }}
              />
            )}
          />
        );
    }
  }

  return <Screen scroll={false}>{renderList()}</Screen>;
}

/**
 * `never` as the item type lets this one empty page stand for a page of any kind of item.
 */
const NOTHING: CatalogPage<never> = { items: [], hasMore: false, nextCursor: null };

const idOf = ({ id }: CatalogItem) => id;

/** `refresh` is what the answers depend on beside the cursor. */
function useCatalogList<Item extends CatalogItem>(
  readPage: (cursor: CatalogCursor | null) => Promise<CatalogPage<Item>>,
  refresh?: boolean,
) {
  return usePagedList<Item>(
    (loaded) => {
      // The next page continues after the last loaded item: with 20 items loaded, the cursor is
      // the time and id of the twentieth. With none loaded it is null, which asks for the first
      // page.
      const last = loaded.at(-1);
      return readPage(last ? { createdAt: last.created_at, id: last.id } : null);
    },
    idOf,
    [refresh],
    { on: "focus" },
  );
}

const styles = StyleSheet.create({
  header: { gap: Spacing.three },
});
