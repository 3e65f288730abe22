import { Pressable, StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { useFormatLocale } from "@/ui/formatLocale";
import { pressedState } from "@/ui/pressedState";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { useTheme } from "@/ui/useTheme";

import { REACTION_EMOJI, type ReactionCount, type ReactionKey } from "../reactions";

interface ReactionPillsProps {
  reactions: readonly ReactionCount[];
  isMine: boolean;
  /** Missing where the reader can't write. */
  onToggle?: (reaction: ReactionKey) => void;
}

export function ReactionPills({ reactions, isMine, onToggle }: ReactionPillsProps) {
  const { t } = useTranslation();
  const palette = useTheme();
  const locale = useFormatLocale();

  return (
    <View style={[styles.row, isMine && styles.mine]}>
      {reactions.map(({ reaction, count, isMine: isChosen }) => {
        const shown = count.toLocaleString(locale);
        const name = t(`chat.reactions.names.${reaction}`);
        return (
          <Pressable
            key={reaction}
            role="button"
            aria-label={t(isChosen ? "chat.reactions.pillMine" : "chat.reactions.pill", {
              name,
              count: shown,
            })}
            {...pressedState(isChosen)}
            aria-disabled={!onToggle}
            disabled={!onToggle}
            hitSlop={6}
            onPress={() => onToggle?.(reaction)}
            style={({ pressed }) => [
              styles.pill,
              isChosen
                ? { backgroundColor: palette.accentSurface, borderColor: palette.accent }
                : {
                    backgroundColor: palette.backgroundElement,
                    borderColor: palette.backgroundElement,
                  },
              pressed && styles.pressed,
            ]}
          >
            <ThemedText type="small">{REACTION_EMOJI[reaction]}</ThemedText>
            <ThemedText type="small" themeColor={isChosen ? "accent" : "text"}>
              {shown}
            </ThemedText>
          </Pressable>
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: "row", flexWrap: "wrap", gap: Spacing.one, marginTop: Spacing.one },
  mine: { justifyContent: "flex-end" },
  pill: {
    minHeight: 32,
    flexDirection: "row",
    alignItems: "center",
    gap: Spacing.one,
    paddingHorizontal: 10,
    borderRadius: Spacing.three,
    borderWidth: 1,
  },
  pressed: { opacity: 0.6 },
});
