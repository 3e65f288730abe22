import type { TFunction } from "i18next";
import { StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { Button } from "@/ui/Button";
import { useCounted } from "@/ui/formatLocale";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";

import { BATCH_LIMIT, type BatchState } from "./batch";
import type { BatchNotice, BatchScanState } from "./batchScan";
import { useCanScan } from "./ScannerCamera";

interface BatchNoticeLineProps {
  state: BatchScanState;
  onUndo: (isbn: string) => void;
}

/** What became of the last scan. A book's title takes the place of its ISBN once it is known. */
export function BatchNoticeLine({ state, onUndo }: BatchNoticeLineProps) {
  const { t } = useTranslation();
  const counted = useCounted();
  const canScan = useCanScan();
  const { notice, batch, progress } = state;
  const canUndo =
    notice?.type === "scanned" &&
    notice.canUndo &&
    !progress &&
    batch.items.some(({ isbn }) => isbn === notice.isbn);

  return (
    <View style={styles.line}>
      <ThemedText type="small" themeColor="textSecondary" aria-live="polite" style={styles.text}>
        {notice
          ? describeNotice(notice, batch, t, counted)
          : t(canScan ? "library.batch.scanHint" : "library.batch.pasteHint")}
      </ThemedText>
      {canUndo && (
        <Button
          label={t("library.batch.undo")}
          variant="secondary"
          size="small"
          onPress={() => onUndo(notice.isbn)}
        />
      )}
    </View>
  );
}

function describeNotice(
  notice: BatchNotice,
  batch: BatchState,
  t: TFunction,
  counted: ReturnType<typeof useCounted>,
): string {
  if (notice.type === "full") {
    const limit = counted(BATCH_LIMIT).formatted;
    return t("library.batch.noticeFull", { ...counted(notice.count), limit });
  }
  if (notice.type === "invalid") return t("library.batch.noticeInvalid", counted(notice.count));

  const { isbn } = notice;
  if (notice.type === "duplicate") return t("library.batch.noticeDuplicate", { isbn });
  const item = batch.items.find((candidate) => candidate.isbn === isbn);
  if (!item?.title) return t("library.batch.noticeScanned", { isbn });
  const { title, authors } = item;
  return authors[0]
    ? t("library.batch.noticeScannedBook", { title, author: authors[0] })
    : t("library.batch.noticeScannedTitle", { title });
}

const styles = StyleSheet.create({
  line: { flexDirection: "row", alignItems: "center", gap: Spacing.two },
  text: { flex: 1 },
});
