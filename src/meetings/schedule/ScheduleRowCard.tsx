import ChevronDown from "lucide-react-native/icons/chevron-down";
import Trash2 from "lucide-react-native/icons/trash-2";
import X from "lucide-react-native/icons/x";
import type { ReactNode } from "react";
import { Pressable, StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { Card } from "@/ui/Card";
import { DateField } from "@/ui/DateField";
import type { IsoDay } from "@/ui/days";
import { useFormatLocale } from "@/ui/formatLocale";
import { IconButton } from "@/ui/IconButton";
import { useThisYear } from "@/ui/now";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { useTheme } from "@/ui/useTheme";

import { CompactInput } from "./CompactInput";
import { type ScheduleRow, withEndText } from "./scheduleRows";
import { labelNumbers } from "./sections";

interface ScheduleRowCardProps {
  row: ScheduleRow;
  number: number;
  /** It ends with the book. */
  isLast: boolean;
  hasFault: boolean;
  /** The schedule is being saved. */
  isBusy: boolean;
  pageCount: number | null;
  /** What a due date begins with. */
  nextDueDay: IsoDay;
  onChange: (row: ScheduleRow) => void;
  /** Asks how the section is to be named. */
  onName: () => void;
  onRemove: () => void;
}

/** Plans may go some years ahead. */
export const useLastScheduleDay = (): IsoDay => `${useThisYear() + 5}-12-31`;

export function ScheduleRowCard(props: ScheduleRowCardProps) {
  const { row, number, isLast, pageCount, onChange } = props;
  const { t } = useTranslation();
  const locale = useFormatLocale();
  const palette = useTheme();
  const lastDay = useLastScheduleDay();
  const numbers = labelNumbers(row.labelKind);
  const kind = t(`readingSchedule.kind.${row.labelKind}`);

  function describeEnd(): string {
    if (!pageCount) return t("readingSchedule.editor.percentSign");
    const total = pageCount.toLocaleString(locale);
    if (Number.isNaN(row.throughPercent)) return t("readingSchedule.editor.ofPages", { total });
    const share = Math.round(row.throughPercent) / 100;
    return t("readingSchedule.editor.ofPagesPercent", {
      total,
      percent: share.toLocaleString(locale, { style: "percent" }),
    });
  }

  return (
    <Card style={[styles.card, props.hasFault && { borderColor: palette.danger }]}>
      <View style={styles.line}>
        <View style={styles.name}>
          <Pressable
            role="button"
            aria-label={t("readingSchedule.editor.nameKind", { number, kind })}
            onPress={props.onName}
            style={({ pressed }) => [
              styles.kind,
              { borderColor: palette.border },
              pressed && styles.pressed,
            ]}
          >
            <ThemedText type="small">{kind}</ThemedText>
            <ChevronDown size={16} color={palette.textSecondary} />
          </Pressable>
          {numbers !== "none" && (
            <View style={styles.numbers}>
              <CompactInput
                label={t(
                  numbers === "range"
                    ? "readingSchedule.editor.fromLabel"
                    : "readingSchedule.editor.numberLabel",
                  { number },
                )}
                width={52}
                keyboardType="number-pad"
                maxLength={5}
                value={row.fromText}
                readOnly={props.isBusy}
                onChangeText={(fromText) => onChange({ ...row, fromText })}
              />
              {numbers === "range" && (
                <>
                  <ThemedText aria-hidden>–</ThemedText>
                  <CompactInput
                    label={t("readingSchedule.editor.toLabel", { number })}
                    width={52}
                    keyboardType="number-pad"
                    maxLength={5}
                    value={row.toText}
                    readOnly={props.isBusy}
                    onChangeText={(toText) => onChange({ ...row, toText })}
                  />
                </>
              )}
            </View>
          )}
        </View>
        <View style={styles.icon}>
          <IconButton
            icon={Trash2}
            label={t("readingSchedule.editor.remove", { number })}
            onPress={props.onRemove}
            isPlain
          />
        </View>
      </View>

      <LabelledLine label={t("readingSchedule.editor.endsLabel")}>
        {isLast ? (
          <ThemedText type="small">{t("readingSchedule.editor.endsAtEnd")}</ThemedText>
        ) : (
          <>
            <CompactInput
              label={t("readingSchedule.editor.endLabel", { number })}
              width={64}
              keyboardType={pageCount ? "number-pad" : "decimal-pad"}
              maxLength={6}
              value={row.endText}
              readOnly={props.isBusy}
              onChangeText={(text) => onChange(withEndText(row, text, pageCount))}
            />
            <ThemedText type="small" themeColor="textSecondary" style={styles.wide}>
              {describeEnd()}
            </ThemedText>
          </>
        )}
      </LabelledLine>

      <LabelledLine label={t("readingSchedule.editor.due")}>
        {row.dueOn ? (
          <>
            <View style={styles.wide}>
              <DateField
                label={t("readingSchedule.editor.dueLabelFor", { number })}
                hideLabel
                value={row.dueOn}
                maximumDate={lastDay}
                onChange={(dueOn) => onChange({ ...row, dueOn })}
              />
            </View>
            <View style={styles.icon}>
              <IconButton
                icon={X}
                label={t("readingSchedule.editor.removeDueFor", { number })}
                onPress={() => onChange({ ...row, dueOn: null })}
                isPlain
              />
            </View>
          </>
        ) : (
          <Pressable
            role="button"
            aria-label={t("readingSchedule.editor.addDueFor", { number })}
            onPress={() => onChange({ ...row, dueOn: props.nextDueDay })}
            style={({ pressed }) => [styles.add, pressed && styles.pressed]}
          >
            <ThemedText type="smallBold" themeColor="accent">
              {t("readingSchedule.editor.addDue")}
            </ThemedText>
          </Pressable>
        )}
      </LabelledLine>
    </Card>
  );
}

function LabelledLine({ label, children }: { label: string; children: ReactNode }) {
  return (
    <View style={styles.line}>
      <ThemedText type="small" themeColor="textSecondary" style={styles.label}>
        {label}
      </ThemedText>
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  card: { paddingHorizontal: 12 },
  line: { minHeight: 44, flexDirection: "row", alignItems: "center", gap: Spacing.two },
  // With the gap behind it.
  label: { minWidth: 64 - Spacing.two },
  // On a narrow screen the numbers stand below the kind.
  name: { flex: 1, flexDirection: "row", flexWrap: "wrap", alignItems: "center", gap: Spacing.two },
  numbers: { flexDirection: "row", alignItems: "center", gap: Spacing.two },
  kind: {
    minHeight: 40,
    flexDirection: "row",
    alignItems: "center",
    gap: Spacing.one,
    paddingHorizontal: 12,
    borderWidth: 1,
    borderRadius: 10,
  },
  // An icon brings its own space.
  icon: { marginLeft: -Spacing.two, marginRight: -12 },
  wide: { flex: 1 },
  add: { minHeight: 44, justifyContent: "center" },
  pressed: { opacity: 0.6 },
});
