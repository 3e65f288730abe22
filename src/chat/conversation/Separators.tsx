import Check from "lucide-react-native/icons/check";
import Lock from "lucide-react-native/icons/lock";
import type { ReactNode } from "react";
import { StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { formatDate } from "@/ui/days";
import { useFormatLocale } from "@/ui/formatLocale";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { useTheme } from "@/ui/useTheme";

import type { ChatDay } from "../messageList";

export function DaySeparator({ day }: { day: ChatDay }) {
  const { t } = useTranslation();
  const locale = useFormatLocale();
  return (
    <Separator>
      <ThemedText type="small" themeColor="textSecondary">
        {"date" in day
          ? formatDate(day.date, locale, dayFormat(day))
          : t(`chat.conversation.${day.kind}`)}
      </ThemedText>
    </Separator>
  );
}

function dayFormat(day: Extract<ChatDay, { date: Date }>) {
  if (day.kind === "weekday") return "longWeekday";
  return day.isThisYear ? "dayOfWeek" : "day";
}

interface SectionDividerProps {
  label: string;
  /** Where the reader stands: past the section, in it, or before it. */
  state: "done" | "current" | "ahead";
  isThisWeek: boolean;
}

export function SectionDivider({ label, state, isThisWeek }: SectionDividerProps) {
  const { t } = useTranslation();
  const { success, textSecondary } = useTheme();
  return (
    <Separator label={t("readingSchedule.chat.divider", { section: label })}>
      {state === "done" && <Check size={14} strokeWidth={3} color={success} />}
      {state === "ahead" && <Lock size={14} color={textSecondary} />}
      <ThemedText type="smallBold" themeColor={state === "current" ? "accent" : "textSecondary"}>
        {isThisWeek ? t("readingSchedule.chat.thisWeek", { section: label }) : label}
      </ThemedText>
    </Separator>
  );
}

/** `label` is said in place of what stands there. */
function Separator({ label, children }: { label?: string; children: ReactNode }) {
  const { border } = useTheme();
  const line = <View style={[styles.line, { backgroundColor: border }]} />;
  return (
    <View role="heading" aria-level={2} accessible aria-label={label} style={styles.row}>
      {line}
      <View aria-hidden={label !== undefined} style={styles.text}>
        {children}
      </View>
      {line}
    </View>
  );
}

const styles = StyleSheet.create({
  row: {
    flexDirection: "row",
    alignItems: "center",
    gap: 12,
    paddingTop: Spacing.three,
    paddingBottom: Spacing.two,
  },
  line: { flex: 1, height: StyleSheet.hairlineWidth },
  text: { flexDirection: "row", alignItems: "center", gap: 6, flexShrink: 1 },
});
