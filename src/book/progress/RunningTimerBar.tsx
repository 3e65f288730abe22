import ChevronRight from "lucide-react-native/icons/chevron-right";
import Clock from "lucide-react-native/icons/clock";
import { useEffect, useLayoutEffect, useState } from "react";
import { Keyboard, Pressable, StyleSheet, View } from "react-native";

import { useAuth } from "@/account/AuthProvider";
import { useTranslation } from "@/backend/i18n";
import { useMinutesText } from "@/library/durationTexts";
import { openBookPage } from "@/navigation/navigation";
import { MaxContentWidth, Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { useTheme } from "@/ui/useTheme";

import { keepTimeOf } from "./readingTime";
import { toClock, useRunningTimer } from "./runningTimer";

/** Leads from anywhere in the tabs to the book that is being timed. */
export function RunningTimerBar() {
  const { t } = useTranslation();
  const palette = useTheme();
  const toMinutesText = useMinutesText();
  const timer = useRunningTimer();
  const isKeyboardShown = useIsKeyboardShown();
  const readerId = useAuth().session?.user.id;
  // Before anything is seen: the timer may be another reader's.
  useLayoutEffect(() => (readerId ? keepTimeOf(readerId) : undefined), [readerId]);
  if (!timer || isKeyboardShown) return null;

  const { workId, title = t("library.timerBar.untitled"), elapsed } = timer;
  const time = toMinutesText(Math.round(elapsed / 60_000));
  return (
    <View
      style={[
        styles.strip,
        { backgroundColor: palette.background, borderTopColor: palette.border },
      ]}
    >
      <Pressable
        role="button"
        aria-label={t("library.timerBar.label", { title, time })}
        accessibilityHint={t("library.timerBar.hint")}
        testID="running-timer-bar"
        onPress={() => openBookPage(workId)}
        style={({ pressed }) => [
          styles.bar,
          { backgroundColor: palette.accentSurface },
          pressed && styles.pressed,
        ]}
      >
        <Clock size={18} color={palette.accent} />
        <ThemedText type="smallBold" numberOfLines={1} style={styles.title}>
          {title}
        </ThemedText>
        <ThemedText type="smallBold" themeColor="accent" style={styles.clock}>
          {toClock(elapsed)}
        </ThemedText>
        <ChevronRight size={18} color={palette.textSecondary} />
      </Pressable>
    </View>
  );
}

function useIsKeyboardShown(): boolean {
  const [isShown, setIsShown] = useState(false);
  useEffect(() => {
    const listeners = [
      Keyboard.addListener("keyboardDidShow", () => setIsShown(true)),
      Keyboard.addListener("keyboardDidHide", () => setIsShown(false)),
    ];
    return () => listeners.forEach((listener) => listener.remove());
  }, []);
  return isShown;
}

const styles = StyleSheet.create({
  strip: {
    alignItems: "center",
    paddingVertical: Spacing.two,
    paddingHorizontal: Spacing.three,
    borderTopWidth: 1,
  },
  bar: {
    width: "100%",
    maxWidth: MaxContentWidth,
    minHeight: 44,
    flexDirection: "row",
    alignItems: "center",
    gap: Spacing.two,
    paddingHorizontal: Spacing.three,
    borderRadius: Spacing.three,
  },
  pressed: { opacity: 0.7 },
  title: { flex: 1 },
  clock: { fontVariant: ["tabular-nums"] },
});
