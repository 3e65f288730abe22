import { Stack, useFocusEffect } from "expo-router";
import { useCallback, useEffect, useRef, useState } from "react";
import { type FlatList, StyleSheet, View } from "react-native";

import { useAuth } from "@/account/AuthProvider";
import { useTranslation } from "@/backend/i18n";
import { useStore } from "@/backend/store";
import { joinParts } from "@/backend/text";
import { Button } from "@/ui/Button";
import { useCounted } from "@/ui/formatLocale";
import { useDebounced } from "@/ui/hooks";
import { PageList } from "@/ui/PageList";
import { Screen } from "@/ui/Screen";
import { TextField } from "@/ui/TextField";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { ViewTabs } from "@/ui/ViewTabs";

import { BATCH_LIMIT, isBatchFull, summarizeBatch } from "./batch";
import { BatchFooter } from "./BatchFooter";
import { BatchNoticeLine } from "./BatchNoticeLine";
import { BatchRow } from "./BatchRow";
import { type BatchScan, getBatchScan } from "./batchScan";
import { IsbnScanner } from "./IsbnScanner";
import { useCanScan } from "./ScannerCamera";

/** Scans a whole stack of books, then adds them all at once. */
export function BatchScanScreen() {
  const readerId = useAuth().session?.user.id ?? null;
  return <BatchPage key={readerId} scan={getBatchScan(readerId)} />;
}

/** The next book may be held up twice a second, while the scanner would rest for longer. */
const SCAN_REST_MS = 250;

function BatchPage({ scan }: { scan: BatchScan }) {
  const { t } = useTranslation();
  const counted = useCounted();
  const state = useStore(scan.store);
  const { batch, progress, report, checkingFurtherIsbn } = state;
  const canScan = useCanScan();
  const list = useRef<FlatList>(null);
  const [pasted, setPasted] = useState("");
  const [scanCount, setScanCount] = useState(0);
  const restedCount = useDebounced(scanCount, SCAN_REST_MS);

  useEffect(() => scan.open(), [scan]);
  useFocusEffect(useCallback(() => scan.lookUpAgain(), [scan]));

  const { ready, needsAttention } = summarizeBatch(batch);
  const isAdding = progress !== null;
  const isFull = isBatchFull(batch);
  const isDone = report !== null && !isAdding && ready === 0;

  function getCameraOffMessage(): string | null {
    if (isAdding) return t("library.batch.cameraOff");
    if (isDone) return t("library.batch.cameraOffDone");
    return isFull ? t("library.batch.cameraOffFull", counted(BATCH_LIMIT)) : null;
  }

  const header = (
    <View style={styles.header}>
      <ViewTabs
        value={batch.destination}
        options={[
          { value: "collection", label: t("library.batch.toCollection") },
          { value: "saved", label: t("library.batch.toSaved") },
        ]}
        onChange={scan.setDestination}
      />
      <IsbnScanner
        onScan={(isbn) => {
          scan.addFromScan(isbn);
          setScanCount((last) => last + 1);
        }}
        isPaused={isAdding}
        resetKey={restedCount}
        cameraOffMessage={getCameraOffMessage()}
      />
      <BatchNoticeLine state={state} onUndo={scan.undoScan} />
      <TextField
        label={t("library.batch.pasteLabel")}
        placeholder={t("library.batch.pastePlaceholder")}
        value={pasted}
        onChangeText={setPasted}
        multiline
        autoCorrect={false}
        autoCapitalize="none"
        autoFocus={!canScan}
      />
      <Button
        label={t("library.batch.addToList")}
        variant="secondary"
        disabled={!pasted.trim() || isAdding || isFull}
        onPress={() => {
          setPasted(scan.addFromText(pasted));
          // The field was as long as its text; what became of that stands above it.
          list.current?.scrollToOffset({ offset: 0, animated: false });
        }}
      />
      {batch.items.length > 0 && (
        <ThemedText type="smallBold" role="heading">
          {joinParts(
            t("library.batch.count", counted(batch.items.length)),
            needsAttention > 0 && t("library.batch.needAttention", counted(needsAttention)),
          )}
        </ThemedText>
      )}
    </View>
  );

  return (
    <Screen
      scroll={false}
      footer={
        (batch.items.length > 0 || isAdding || report) && <BatchFooter state={state} scan={scan} />
      }
    >
      {!canScan && <Stack.Screen options={{ title: t("library.batch.titleWithoutCamera") }} />}
      <PageList
        ref={list}
        data={batch.items}
        keyExtractor={(item) => item.isbn}
        ListHeaderComponent={header}
        renderItem={({ item }) => (
          <BatchRow
            item={item}
            isCheckingFurther={item.isbn === checkingFurtherIsbn}
            destination={batch.destination}
            scan={scan}
          />
        )}
        ListFooterComponent={
          batch.items.length > 0 && !isAdding ? (
            <Button label={t("library.batch.clear")} variant="ghost" onPress={scan.clear} />
          ) : null
        }
      />
    </Screen>
  );
}

const styles = StyleSheet.create({ header: { gap: Spacing.three } });
