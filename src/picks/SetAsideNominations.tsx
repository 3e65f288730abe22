/*
 * Gives staff a foldable card of the nominations that are no longer active, each with its status,
 * its reason if there is one, and its options. The rows are filtered from the shared
 * `part.picks.nominations`, so they change along with it. Loading, errors and fetching further
 * nominations are handled around the card, which is left out while there is nothing to put in it.
 */
import ChevronDown from "lucide-react-native/icons/chevron-down";
import ChevronUp from "lucide-react-native/icons/chevron-up";
import { useState } from "react";
import { Pressable, StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { ClubSectionTitle } from "@/clubs/ClubSectionTitle";
import { useCounted } from "@/ui/formatLocale";
import { LoadingOrError } from "@/ui/LoadingOrError";
import { PageCard } from "@/ui/PageCard";
import { PressRoomAround, Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { useTheme } from "@/ui/useTheme";

import { CandidateOptions } from "./CandidateOptions";
import { MoreNominations } from "./MoreNominations";
import type { ClubPickCandidate } from "./replies";
import type { PickPartProps } from "./useClubPicks";

/** What staff have hidden or retired, and why. */
export function SetAsideNominations(part: PickPartProps) {
  const { t } = useTranslation();
  const counted = useCounted();
  const { textSecondary } = useTheme();
  const [isOpen, setIsOpen] = useState(false);
  const { nominations } = part.picks;
  const { items, error, reload } = nominations;
  // Anything that isn't active counts as set aside: of one active, one hidden and one retired
  // nomination, two remain. Missing `items` count as empty, so the card waits for the first load.
  // The number covers what `items` holds so far, not necessarily all the club has.
  const setAside = (items ?? []).filter(({ status }) => status !== "active");
  const Chevron = isOpen ? ChevronUp : ChevronDown;

  // An error doesn't remove the card: if a reload fails while `items` is still there, the retry
  // and the rows show together. `MoreNominations` stands outside the card's condition, because the
  // items so far may all be active while set-aside ones are still to come.
  return (
    <View style={styles.section}>
      <ClubSectionTitle title={t("clubs.picks.nominations")} isInSheet />
      {(error || !items) && <LoadingOrError error={error} onRetry={() => void reload()} />}
      {setAside.length > 0 && (
        <PageCard>
          <Pressable
            role="button"
            aria-expanded={isOpen}
            onPress={() => setIsOpen(!isOpen)}
            style={({ pressed }) => [styles.line, styles.head, pressed && styles.pressed]}
          >
            <View style={styles.text}>
              <ThemedText type="smallBold">
                {t("clubs.picks.setAsideCount", counted(setAside.length))}
              </ThemedText>
              <ThemedText type="small" themeColor="textSecondary">
                {t("clubs.picks.setAsideHelp")}
              </ThemedText>
            </View>
            <View aria-hidden>
              <Chevron size={20} color={textSecondary} />
            </View>
          </Pressable>
          {isOpen &&
            setAside.map((candidate) => (
              <SetAsideRow key={candidate.id} {...part} candidate={candidate} />
            ))}
        </PageCard>
      )}
      {/* They come after all that can be voted on. */}
      <MoreNominations list={nominations} />
      <ThemedText type="small" themeColor="textSecondary">
        {t("clubs.picks.moderationHelp")}
      </ThemedText>
    </View>
  );
}

/**
 * One nomination with its state. The book can be null, in which case a general text takes the
 * title's place while the options stay usable. Without a reason, the status stands alone.
 */
function SetAsideRow({ candidate, ...part }: PickPartProps & { candidate: ClubPickCandidate }) {
  const { t } = useTranslation();
  const { book, status: state, moderation_reason: reason } = candidate;
  // Whatever isn't hidden is called retired. That holds because the parent has already filtered
  // out active candidates; don't pass one here.
  const status = t(state === "hidden" ? "clubs.picks.status.hidden" : "clubs.picks.status.retired");
  return (
    <View style={styles.line}>
      <View style={styles.text}>
        <ThemedText type="smallBold" numberOfLines={2}>
          {book?.title ?? t("clubs.unavailableBook")}
        </ThemedText>
        <ThemedText type="small" themeColor="textSecondary">
          {reason ? t("clubs.picks.statusWithReason", { status, reason }) : status}
        </ThemedText>
      </View>
      <CandidateOptions {...part} candidate={candidate} />
    </View>
  );
}

const styles = StyleSheet.create({
  section: { gap: Spacing.two },
  line: { minHeight: 44, flexDirection: "row", alignItems: "center", gap: Spacing.two },
  head: {
    ...PressRoomAround,
  },
  text: { flex: 1 },
  pressed: { opacity: 0.7 },
});
