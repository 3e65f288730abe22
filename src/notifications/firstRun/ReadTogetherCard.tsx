import X from "lucide-react-native/icons/x";
import { StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { cutText } from "@/backend/text";
import { Button } from "@/ui/Button";
import { ButtonRow } from "@/ui/ButtonRow";
import { Card } from "@/ui/Card";
import { ErrorText } from "@/ui/ErrorText";
import { IconButton } from "@/ui/IconButton";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { useTheme } from "@/ui/useTheme";

import type { ReadTogetherCardModel } from "./welcomeRules";

const TITLE_LIMIT = 70;

interface ReadTogetherCardProps {
  card: ReadTogetherCardModel;
  /** While it is being dismissed. */
  isBusy: boolean;
  error: string | null;
  onFindFriends: () => void;
  onFindClub: () => void;
  onStartRaft: (workId: string) => void;
  onDismiss: () => void;
}

/** Offers to read with others, until the reader does or says no. */
export function ReadTogetherCard({
  card,
  isBusy,
  error,
  onFindFriends,
  onFindClub,
  onStartRaft,
  onDismiss,
}: ReadTogetherCardProps) {
  const { t } = useTranslation();
  const isRaft = card.kind === "raft";
  return (
    <Card>
      <View style={styles.top}>
        <TwoSpines />
        <View style={styles.texts}>
          <ThemedText type="smallBold">
            {isRaft
              ? t("welcome.card.raftTitle", { title: shorten(card.book.title) })
              : t("welcome.card.findTitle")}
          </ThemedText>
          <ThemedText type="small" themeColor="textSecondary">
            {t(isRaft ? "welcome.card.raftBody" : "welcome.card.findBody")}
          </ThemedText>
        </View>
        <View style={styles.close}>
          <IconButton
            icon={X}
            label={t("welcome.card.notNow")}
            loading={isBusy}
            onPress={onDismiss}
            isPlain
          />
        </View>
      </View>
      <ErrorText message={error} />
      <ButtonRow>
        {isRaft ? (
          <Button
            label={t("welcome.card.startRaft")}
            size="small"
            disabled={isBusy}
            onPress={() => onStartRaft(card.book.workId)}
          />
        ) : (
          <>
            <Button
              label={t("welcome.card.findFriends")}
              size="small"
              disabled={isBusy}
              onPress={onFindFriends}
            />
            <Button
              label={t("welcome.card.findClub")}
              variant="secondary"
              size="small"
              disabled={isBusy}
              onPress={onFindClub}
            />
          </>
        )}
      </ButtonRow>
    </Card>
  );
}

/** Of a long title the start is enough: what is asked has to stay in view. */
function shorten(title: string): string {
  const start = cutText(title, TITLE_LIMIT);
  return start === title ? title : `${start.trimEnd()}…`;
}

/** Two books that lean on each other. */
function TwoSpines() {
  const { accent, textSecondary } = useTheme();
  return (
    <View aria-hidden style={styles.spines}>
      <View style={[styles.spine, { backgroundColor: accent }]} />
      <View style={[styles.spine, styles.leaning, { backgroundColor: textSecondary }]} />
    </View>
  );
}

const styles = StyleSheet.create({
  top: { flexDirection: "row", alignItems: "flex-start", gap: Spacing.two },
  texts: { flex: 1, gap: Spacing.half },
  // The icon, not its touch area, stands in the corner.
  close: { margin: -Spacing.two, marginLeft: -Spacing.three },
  spines: {
    flexDirection: "row",
    alignItems: "flex-end",
    gap: Spacing.one,
    paddingTop: Spacing.one,
  },
  spine: { width: 10, height: 36, borderRadius: 2 },
  leaning: { height: 32, transform: [{ rotate: "-9deg" }] },
});
