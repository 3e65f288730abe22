import Minus from "lucide-react-native/icons/minus";
import Plus from "lucide-react-native/icons/plus";
import X from "lucide-react-native/icons/x";
import { useState } from "react";
import { StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { ActionMenu } from "@/ui/ActionMenu";
import { Button } from "@/ui/Button";
import { Card } from "@/ui/Card";
import { DateField } from "@/ui/DateField";
import type { IsoDay } from "@/ui/days";
import { IconButton } from "@/ui/IconButton";
import { useToday } from "@/ui/now";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";

import { useLastScheduleDay } from "./ScheduleRowCard";
import { SCHEDULE_MAX_SECTIONS } from "./sections";

interface SplitCardProps {
  count: number;
  startsOn: IsoDay | null;
  finishDay: IsoDay | null;
  /** There are sections already, which others would replace. */
  hasSections: boolean;
  isBusy: boolean;
  onChange: (change: { count: number } | { finishDay: IsoDay | null }) => void;
  onSplit: () => void;
}

/** Asks into how many sections the book is split, and by when it is read. */
export function SplitCard(props: SplitCardProps) {
  const { count, startsOn, finishDay, hasSections, isBusy, onChange, onSplit } = props;
  const { t } = useTranslation();
  const today = useToday();
  const lastDay = useLastScheduleDay();
  const [isAsking, setIsAsking] = useState(false);
  const splitLabel = t("readingSchedule.editor.splitInto", { count });

  return (
    <Card style={styles.card}>
      <ThemedText type="smallBold">{t("readingSchedule.editor.splitTitle")}</ThemedText>
      <ThemedText type="small" themeColor="textSecondary">
        {t("readingSchedule.editor.splitHint")}
      </ThemedText>
      <View style={styles.stepper}>
        <IconButton
          icon={Minus}
          label={t("readingSchedule.editor.fewer")}
          disabled={count <= 1}
          onPress={() => onChange({ count: count - 1 })}
        />
        <ThemedText
          aria-label={t("readingSchedule.editor.count", { count })}
          aria-live="polite"
          style={styles.count}
        >
          {count}
        </ThemedText>
        <IconButton
          icon={Plus}
          label={t("readingSchedule.editor.more")}
          disabled={count >= SCHEDULE_MAX_SECTIONS}
          onPress={() => onChange({ count: count + 1 })}
        />
      </View>
      <View style={styles.line}>
        <View style={styles.wide}>
          <DateField
            label={t("readingSchedule.editor.finishBy")}
            value={finishDay}
            minimumDate={startsOn ?? undefined}
            maximumDate={lastDay}
            initialDate={today}
            onChange={(day) => onChange({ finishDay: day })}
          />
        </View>
        {finishDay && (
          <View style={styles.icon}>
            <IconButton
              icon={X}
              label={t("readingSchedule.editor.removeFinish")}
              onPress={() => onChange({ finishDay: null })}
              isPlain
            />
          </View>
        )}
      </View>
      <Button
        label={splitLabel}
        variant="secondary"
        size="small"
        disabled={isBusy}
        onPress={() => (hasSections ? setIsAsking(true) : onSplit())}
      />
      {isAsking && (
        <ActionMenu
          visible
          title={t("readingSchedule.editor.replaceSplit")}
          actions={[
            {
              label: splitLabel,
              onPress: () => {
                onSplit();
                setIsAsking(false);
              },
            },
            { label: t("common.cancel"), onPress: () => setIsAsking(false) },
          ]}
          onClose={() => setIsAsking(false)}
        />
      )}
    </Card>
  );
}

const styles = StyleSheet.create({
  card: { paddingHorizontal: 12 },
  stepper: { flexDirection: "row", alignItems: "center", gap: Spacing.three },
  count: { minWidth: 28, textAlign: "center" },
  line: { flexDirection: "row", alignItems: "center" },
  wide: { flex: 1 },
  // It brings its own space.
  icon: { marginRight: -12 },
});
