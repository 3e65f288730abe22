import { useTranslation } from "react-i18next";
import { Pressable, StyleSheet, View } from "react-native";

import { formatTime } from "@/ui/days";
import { useFormatLocale } from "@/ui/formatLocale";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";

import { type ClockTime, timeToDate, toClockTime } from "./clockTime";
import { openTimePicker } from "./openTimePicker";

interface TimeFieldProps {
  label: string;
  value: ClockTime | null;
  onChange: (time: ClockTime) => void;
}

export function TimeField({ label, value, onChange }: TimeFieldProps) {
  const { t } = useTranslation();
  const locale = useFormatLocale();
  const moment = timeToDate(value);

  return (
    <View style={styles.row}>
      <ThemedText type="small" style={styles.label}>
        {label}
      </ThemedText>
      <ThemedText type="small" themeColor={value ? "text" : "textSecondary"}>
        {value ? formatTime(moment, locale) : t("dates.notSet")}
      </ThemedText>
      <Pressable
        role="button"
        aria-label={`${t("dates.change")} ${label}`}
        hitSlop={Spacing.two}
        onPress={() => openTimePicker({ value: toClockTime(moment), onPick: onChange })}
        style={styles.change}
      >
        <ThemedText type="smallBold" themeColor="textSecondary">
          {t("dates.change")}
        </ThemedText>
      </Pressable>
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: "row", alignItems: "center", gap: Spacing.three },
  label: { flex: 1 },
  change: { paddingVertical: Spacing.two },
});
