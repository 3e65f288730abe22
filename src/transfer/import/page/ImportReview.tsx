import { StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { Button } from "@/ui/Button";
import { ErrorText } from "@/ui/ErrorText";
import { LoadingOrError } from "@/ui/LoadingOrError";
import { PageList } from "@/ui/PageList";
import { Screen } from "@/ui/Screen";
import { FormWidth, Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";

import { chooseCandidate, type ImportReviewRow, skipRow } from "../imports";
import { EndImport } from "./EndImport";
import { FinishedImport } from "./FinishedImport";
import type { ImportJobProps } from "./ImportJob";
import { ReadyToAdd } from "./ReadyToAdd";
import { ReviewHeading } from "./ReviewHeading";
import { ReviewRow } from "./ReviewRow";
import { useReviewRows } from "./useReviewRows";

/** What is ready to add, what was added, and the rows for which only the reader knows the book. */
export function ImportReview(props: ImportJobProps) {
  const { current, task, error, reload, refresh, onEnd, onStartAnother } = props;
  const { t } = useTranslation();
  const { id, status, summary } = current;
  const isAdding = task?.kind === "adding" && task.state !== "failed";
  const toCheck = summary.needsReview + summary.notFound + summary.failed;
  const review = useReviewRows(id, { toCheck, isAdding, onChange: refresh, onGone: reload });
  const { list, skippingAll } = review;
  const isBusy = review.isSettling || skippingAll.isBusy;
  const isAwaited = toCheck > 0 && !list.items && !list.error;

  const renderRow = ({ item: row }: { item: ImportReviewRow }) => (
    <ReviewRow
      row={row}
      isBusy={review.isSettling && row.id === review.settledId}
      error={row.id === review.settledId ? review.error : null}
      disabled={isBusy}
      onChoose={(olWorkId) => void review.settle(row, () => chooseCandidate(id, row.id, olWorkId))}
      onSkip={() => void review.settle(row, () => skipRow(row.id))}
    />
  );

  return (
    <Screen scroll={false} maxWidth={FormWidth}>
      <PageList
        data={toCheck > 0 ? list.items : []}
        keyExtractor={(row) => String(row.id)}
        renderItem={renderRow}
        ListHeaderComponent={
          <View style={styles.part}>
            {error && <LoadingOrError error={error} onRetry={() => void reload()} />}
            {status === "completed" && (
              <FinishedImport current={current} isAdding={isAdding} onGone={reload} onEnd={onEnd} />
            )}
            {summary.matched > 0 && <ReadyToAdd current={current} task={task} />}
            {status === "reviewing" && summary.matched + toCheck === 0 && (
              <ThemedText themeColor="textSecondary">{t("imports.summary.nothingLeft")}</ThemedText>
            )}
            {toCheck > 0 && <ReviewHeading count={toCheck} />}
            {toCheck > 0 && (!list.items || list.error) && (
              <LoadingOrError error={list.error} onRetry={() => void list.reload()} />
            )}
          </View>
        }
        ListFooterComponent={
          // Rows that come would push it away from under a finger.
          <View style={[styles.part, isAwaited && styles.awaited]}>
            {toCheck > 0 && list.items && (
              <>
                <ErrorText message={list.moreError} />
                {list.hasMore && (
                  <Button
                    label={t("imports.review.showMore")}
                    variant="secondary"
                    loading={list.isLoadingMore}
                    onPress={() => void list.loadMore()}
                  />
                )}
                <ErrorText message={skippingAll.error} />
                <Button
                  label={t("imports.review.skipAll")}
                  variant="secondary"
                  loading={skippingAll.isBusy}
                  disabled={review.isSettling}
                  onPress={() => void skippingAll.run()}
                />
              </>
            )}
            {status === "reviewing" && (
              <EndImport importId={id} disabled={isAdding} onGone={reload} onEnd={onEnd} />
            )}
            {status === "completed" && (
              <Button
                label={t("imports.done.another")}
                variant="secondary"
                disabled={isAdding}
                onPress={onStartAnother}
              />
            )}
          </View>
        }
      />
    </Screen>
  );
}

const styles = StyleSheet.create({
  part: { gap: Spacing.three },
  awaited: { display: "none" },
});
