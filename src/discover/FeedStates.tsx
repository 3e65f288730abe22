import type { ReactNode } from "react";
import { StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { showTabStart } from "@/navigation/navigation";
import { Button } from "@/ui/Button";
import { PlaceholderBlock } from "@/ui/PlaceholderBlock";
import { RaisedSurfaceContext } from "@/ui/raisedSurface";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { useTheme } from "@/ui/useTheme";

import { getHiddenSources } from "./filters";
import type { Discover } from "./useDiscover";

/** Stands for the first cards while they are on their way. */
export function FeedPlaceholder() {
  const { t } = useTranslation();
  return (
    <View role="progressbar" aria-label={t("discover.feed.loadingMore")} style={styles.cards}>
      <PlaceholderCard />
      <PlaceholderCard />
    </View>
  );
}

function PlaceholderCard() {
  const { backgroundElement } = useTheme();
  return (
    <RaisedSurfaceContext value>
      <View aria-hidden style={[styles.card, { backgroundColor: backgroundElement }]}>
        <PlaceholderBlock width="45%" height={20} />
        <View style={styles.book}>
          <PlaceholderBlock width={84} height={126} />
          <View style={styles.texts}>
            <PlaceholderBlock height={20} />
            <PlaceholderBlock width="60%" height={20} />
          </View>
        </View>
        <View style={styles.book}>
          <PlaceholderBlock height={44} radius={Spacing.three} isShared />
          <PlaceholderBlock height={44} radius={Spacing.three} isShared />
        </View>
      </View>
    </RaisedSurfaceContext>
  );
}

function FindPeopleButton() {
  const { t } = useTranslation();
  return (
    <Button
      label={t("discover.feed.findFriends")}
      variant="secondary"
      size="small"
      onPress={() => showTabStart("(clubs)", { pathname: "/clubs", params: { view: "people" } })}
    />
  );
}

/** What would make the feed better, one thing at a time. */
export function FeedPrompt({ discover }: { discover: Discover }) {
  const { t } = useTranslation();
  const { hints, sources } = discover;
  if (!hints) return null;
  if (!hints.hasCircle && sources?.showFriendActivity !== false) {
    return (
      <Prompt text={t("discover.feed.findFriendsTitle")}>
        <FindPeopleButton />
      </Prompt>
    );
  }
  if (hints.hasLikes) return null;
  return (
    <Prompt text={t("discover.feed.rateBooksTitle")}>
      <Button
        label={t("discover.feed.goToLibrary")}
        variant="secondary"
        size="small"
        onPress={() => showTabStart("(books)", "/")}
      />
    </Prompt>
  );
}

function Prompt({ text, children }: { text: string; children: ReactNode }) {
  return (
    <View style={styles.prompt}>
      <ThemedText type="small" themeColor="textSecondary" style={styles.promptText}>
        {text}
      </ThemedText>
      {children}
    </View>
  );
}

interface EmptyFeedProps {
  discover: Discover;
  onSearch: () => void;
}

/** Says why there is nothing, and offers the way out that fits. */
export function EmptyFeed({ discover, onSearch }: EmptyFeedProps) {
  const { t } = useTranslation();
  const { genres, sources } = discover;
  const hasGenres = genres.length > 0;
  const hasHiddenSources = getHiddenSources(sources).length > 0;
  return (
    <View style={styles.empty}>
      <ThemedText themeColor="textSecondary" style={styles.centered}>
        {t(hasGenres ? "discover.filters.emptyFeed" : "discover.feed.empty")}
      </ThemedText>
      {!hasGenres && hasHiddenSources && (
        <ThemedText type="small" themeColor="textSecondary" style={styles.centered}>
          {t("discover.feed.sourcesOff")}
        </ThemedText>
      )}
      {hasGenres ? (
        <Button
          label={t("common.reset")}
          size="small"
          onPress={() => discover.applyFilters([], sources)}
        />
      ) : hasHiddenSources ? (
        <Button
          label={t("discover.feed.openFilters")}
          size="small"
          onPress={discover.openFilters}
        />
      ) : (
        <>
          <Button label={t("discover.searchAll")} size="small" onPress={onSearch} />
          {/* Without friends the prompt above has it. */}
          {discover.hints?.hasCircle !== false && <FindPeopleButton />}
        </>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  cards: { gap: Spacing.three },
  card: { borderRadius: Spacing.three, padding: Spacing.three, gap: Spacing.three },
  book: { flexDirection: "row", gap: Spacing.three },
  texts: { flex: 1, gap: Spacing.two },
  prompt: { flexDirection: "row", flexWrap: "wrap", alignItems: "center", gap: Spacing.two },
  promptText: { flex: 1, minWidth: 180 },
  empty: { alignItems: "center", gap: Spacing.three, paddingVertical: Spacing.five },
  centered: { textAlign: "center" },
});
