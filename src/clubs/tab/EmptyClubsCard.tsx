import { StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { Button } from "@/ui/Button";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { useTheme } from "@/ui/useTheme";

import type { DirectoryClub } from "../clubs";
import { ClubSectionTitle } from "../ClubSectionTitle";
import { DirectoryClubCard } from "./DirectoryClubCard";

const MOST_SUGGESTIONS = 2;

interface EmptyClubsCardProps {
  suggestions: readonly DirectoryClub[];
  onExplore: () => void;
  onCreate: () => void;
  onJoin: () => void;
}

/** For readers without a club: what clubs are for, and every way into one. */
export function EmptyClubsCard({ suggestions, onExplore, onCreate, onJoin }: EmptyClubsCardProps) {
  const { t } = useTranslation();
  const { backgroundElement } = useTheme();

  return (
    <View style={styles.part}>
      <View style={[styles.card, { backgroundColor: backgroundElement }]}>
        <ThreeBooks />
        <ThemedText type="subtitle" role="heading" aria-level={2} style={styles.title}>
          {t("clubs.emptyCard.title")}
        </ThemedText>
        <ThemedText themeColor="textSecondary" style={styles.centered}>
          {t("clubs.emptyCard.body")}
        </ThemedText>
        <Button label={t("clubs.directory.title")} onPress={onExplore} />
        <View style={styles.buttons}>
          <View style={styles.button}>
            <Button label={t("clubs.createTitle")} variant="secondary" onPress={onCreate} />
          </View>
          <View style={styles.button}>
            <Button label={t("clubs.emptyCard.join")} variant="secondary" onPress={onJoin} />
          </View>
        </View>
      </View>
      {suggestions.length > 0 && (
        <>
          <ClubSectionTitle title={t("clubs.emptyCard.suggestionsTitle")}>
            <Button
              label={t("clubs.emptyCard.seeAll")}
              accessibilityLabel={`${t("clubs.emptyCard.seeAll")}: ${t("clubs.directory.title")}`}
              variant="ghost"
              size="small"
              onPress={onExplore}
            />
          </ClubSectionTitle>
          {suggestions.slice(0, MOST_SUGGESTIONS).map((club) => (
            <DirectoryClubCard key={club.id} club={club} />
          ))}
        </>
      )}
    </View>
  );
}

function ThreeBooks() {
  const { backgroundSelected, accent } = useTheme();
  return (
    <View aria-hidden style={styles.books}>
      <View style={[styles.book, { backgroundColor: backgroundSelected }]} />
      <View style={[styles.book, styles.middleBook, { backgroundColor: accent }]} />
      <View style={[styles.book, { backgroundColor: backgroundSelected }]} />
    </View>
  );
}

const styles = StyleSheet.create({
  part: { gap: Spacing.three },
  card: { padding: Spacing.four, gap: Spacing.three, borderRadius: Spacing.three },
  title: { fontSize: 24, lineHeight: 30, textAlign: "center" },
  centered: { textAlign: "center" },
  buttons: { flexDirection: "row", flexWrap: "wrap", gap: Spacing.two },
  button: { flexGrow: 1, flexBasis: 140 },
  books: { flexDirection: "row", justifyContent: "center", alignItems: "flex-end", gap: 6 },
  book: { width: 44, height: 66, borderRadius: Spacing.one },
  middleBook: { width: 50, height: 76 },
});
