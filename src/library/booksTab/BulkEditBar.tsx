import Ellipsis from "lucide-react-native/icons/ellipsis";
import ListPlus from "lucide-react-native/icons/list-plus";
import { StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { Button } from "@/ui/Button";
import { useCounted } from "@/ui/formatLocale";
import { IconButton } from "@/ui/IconButton";
import { MaxContentWidth, Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { useTheme } from "@/ui/useTheme";

interface BulkEditBarProps {
  /** How many books are selected. */
  count: number;
  isSelectingAll: boolean;
  message: string | null;
  onSelectAll: () => void;
  onCancel: () => void;
  onAddToList: () => void;
  onChangeStatus: () => void;
  /** Left out where the place offers nothing else. */
  onMore?: () => void;
}

/** Stands under the books while some are being selected. */
export function BulkEditBar({
  count,
  isSelectingAll,
  message,
  onSelectAll,
  onCancel,
  onAddToList,
  onChangeStatus,
  onMore,
}: BulkEditBarProps) {
  const { t } = useTranslation();
  const counted = useCounted();
  const { background, border } = useTheme();
  const isEmpty = count === 0;

  return (
    <View style={[styles.bar, { backgroundColor: background, borderTopColor: border }]}>
      <View style={styles.content}>
        <View style={[styles.row, styles.firstRow]}>
          <ThemedText type="smallBold" aria-live="polite" style={styles.count}>
            {t("library.select.count", counted(count))}
          </ThemedText>
          <Button
            label={t("library.select.selectAll")}
            variant="ghost"
            size="small"
            loading={isSelectingAll}
            onPress={onSelectAll}
          />
          <Button
            label={t("library.select.cancel")}
            variant="ghost"
            size="small"
            onPress={onCancel}
          />
        </View>
        <View style={styles.row}>
          <Button
            label={t("library.select.addToList")}
            icon={ListPlus}
            size="small"
            disabled={isEmpty}
            onPress={onAddToList}
          />
          <Button
            label={t("library.select.changeStatus")}
            variant="secondary"
            size="small"
            disabled={isEmpty}
            onPress={onChangeStatus}
          />
          {onMore && (
            <IconButton
              icon={Ellipsis}
              label={t("library.select.more")}
              disabled={isEmpty}
              onPress={onMore}
            />
          )}
        </View>
        <ThemedText type="small" aria-live="polite" style={!message && styles.noMessage}>
          {message}
        </ThemedText>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  bar: { alignItems: "center", borderTopWidth: 1 },
  content: {
    width: "100%",
    maxWidth: MaxContentWidth,
    paddingHorizontal: Spacing.three,
    paddingVertical: Spacing.two,
    gap: Spacing.one,
  },
  row: { flexDirection: "row", flexWrap: "wrap", alignItems: "center", gap: Spacing.two },
  // The last button has no edge of its own to show: its text ends where the page does.
  firstRow: { marginRight: -Spacing.three },
  count: { flex: 1 },
  // The live region has to stand before its text comes.
  noMessage: { position: "absolute", height: 1, opacity: 0 },
});
