import RefreshCw from "lucide-react-native/icons/refresh-cw";
import X from "lucide-react-native/icons/x";
import { useEffect, useRef, useState } from "react";
import { FlatList, RefreshControl, StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { ReviewReportMenu } from "@/people/ReviewReportMenu";
import { Button } from "@/ui/Button";
import { ErrorText } from "@/ui/ErrorText";
import { useStable } from "@/ui/hooks";
import { IconButton } from "@/ui/IconButton";
import { LoadingIndicator } from "@/ui/LoadingIndicator";
import { LoadingOrError } from "@/ui/LoadingOrError";
import { Spacing } from "@/ui/theme";
import { UndoBar } from "@/ui/UndoBar";
import { useTheme } from "@/ui/useTheme";

import { CardChanges, useClosing } from "./CardChanges";
import { ChartsCard } from "./ChartsCard";
import { FeedCard } from "./FeedCard";
import type { DiscoverCardGroup } from "./feedCards";
import type { DiscoverCard } from "./feedRecords";
import { EmptyFeed, FeedPlaceholder, FeedPrompt } from "./FeedStates";
import { GenreSelector } from "./GenreSelector";
import type { Discover } from "./useDiscover";
import { FEED_VIEWABILITY } from "./useSessionFeed";

interface FeedListProps {
  discover: Discover;
  onSearch: () => void;
}

export function FeedList({ discover, onSearch }: FeedListProps) {
  const { t } = useTranslation();
  const { accent } = useTheme();
  const { feed, groups, cards, failure, isRefreshing, isLoadingMore, actions } = discover;
  const { pending } = actions;
  const list = useRef<FlatList<DiscoverCardGroup>>(null);
  const [reported, setReported] = useState<DiscoverCard | null>(null);
  const [isReportSent, setIsReportSent] = useState(false);
  const reportReview = useStable((card: DiscoverCard) => setReported(card));

  // A new feed begins at its top.
  useEffect(() => {
    if (isRefreshing) list.current?.scrollToOffset({ offset: 0, animated: false });
  }, [isRefreshing]);

  const failureText =
    failure &&
    t(
      failure === "expired"
        ? "discover.feed.expired"
        : failure === "rateLimited"
          ? "discover.feed.refreshRateLimited"
          : "discover.feed.refreshFailed",
    );
  const hasNews = discover.error !== null || actions.changes.length > 0 || isReportSent;
  const header = (
    <View style={styles.header}>
      {discover.charts && <ChartsCard teaser={discover.charts} />}
      <GenreSelector
        genres={discover.genres}
        sources={discover.sources}
        onApply={discover.applyFilters}
        disabled={discover.isFiltering}
        isOpen={discover.isFilterOpen}
        onClose={discover.closeFilters}
      />
      {failureText && (
        <View style={styles.failure}>
          <ErrorText message={failureText} />
          <Button
            label={t("common.retry")}
            icon={RefreshCw}
            variant="secondary"
            size="small"
            onPress={discover.refresh}
          />
        </View>
      )}
      <FeedPrompt discover={discover} />
    </View>
  );

  return (
    <View style={styles.feed}>
      <FlatList
        ref={list}
        data={groups}
        keyExtractor={(group) => group.key}
        renderItem={({ item }) => (
          <FeedCard
            group={item}
            pending={pending?.cardKey === item.card.key ? pending.action : null}
            disabled={pending !== null}
            onAct={actions.act}
            onReviewOptions={reportReview}
          />
        )}
        ListHeaderComponent={header}
        ListEmptyComponent={
          cards === null ? (
            <FeedPlaceholder />
          ) : failure || isLoadingMore ? null : (
            <EmptyFeed discover={discover} onSearch={onSearch} />
          )
        }
        ListFooterComponent={
          isLoadingMore ? (
            <View style={styles.more}>
              <LoadingIndicator aria-label={t("discover.feed.loadingMore")} />
            </View>
          ) : discover.hasMoreFailed ? (
            <LoadingOrError error={t("common.genericError")} onRetry={() => void feed.loadMore()} />
          ) : null
        }
        // The note about a failure makes the list longer: it would ask again and again by itself.
        onEndReached={() => void (discover.hasMoreFailed || feed.loadMore())}
        onEndReachedThreshold={0.6}
        viewabilityConfig={FEED_VIEWABILITY}
        onViewableItemsChanged={discover.onViewableItemsChanged}
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={styles.content}
        refreshControl={
          <RefreshControl
            refreshing={isRefreshing && groups.length > 0}
            onRefresh={discover.refresh}
            tintColor={accent}
            colors={[accent]}
          />
        }
      />
      <View style={hasNews && styles.bars}>
        {discover.error !== null && (
          <View style={styles.error}>
            <ErrorText message={discover.error} style={styles.errorText} />
            <IconButton icon={X} label={t("common.close")} onPress={discover.clearError} isPlain />
          </View>
        )}
        <CardChanges actions={actions} />
        {isReportSent && <ReportSentBar onClose={() => setIsReportSent(false)} />}
      </View>
      {reported?.actor && reported.workId && (
        <ReviewReportMenu
          writer={reported.actor}
          workId={reported.workId}
          onClose={() => setReported(null)}
          onSent={() => {
            setReported(null);
            setIsReportSent(true);
          }}
        />
      )}
    </View>
  );
}

function ReportSentBar({ onClose }: { onClose: () => void }) {
  const { t } = useTranslation();
  useClosing(onClose);
  return <UndoBar message={t("safety.report.sent")} onClose={onClose} />;
}

const styles = StyleSheet.create({
  feed: { flex: 1 },
  header: { gap: Spacing.three },
  failure: { alignItems: "flex-start", gap: Spacing.two },
  content: { gap: Spacing.three, paddingHorizontal: Spacing.three, paddingBottom: Spacing.three },
  // As high as the note about a failure, whose button it follows.
  more: { minHeight: 140, justifyContent: "center" },
  error: { flexDirection: "row", alignItems: "center" },
  errorText: { flex: 1 },
  bars: { gap: Spacing.two, paddingHorizontal: Spacing.three, paddingVertical: Spacing.two },
});
