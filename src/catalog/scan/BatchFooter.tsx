import ScanBarcode from "lucide-react-native/icons/scan-barcode";
import { StyleSheet, View } from "react-native";

import { getErrorMessage } from "@/backend/errors";
import { useTranslation } from "@/backend/i18n";
import { replacePage, showTabStart } from "@/navigation/navigation";
import { Button } from "@/ui/Button";
import { ErrorText } from "@/ui/ErrorText";
import { useCounted } from "@/ui/formatLocale";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";

import { summarizeBatch } from "./batch";
import type { BatchProgress, BatchReport, BatchScan, BatchScanState } from "./batchScan";
import { setReviewQueue } from "./reviewQueue";
import { useCanScan } from "./ScannerCamera";

interface BatchFooterProps {
  state: BatchScanState;
  scan: BatchScan;
}

/** Adds the whole batch, tells how that goes, and leads on to the new books. */
export function BatchFooter({ state, scan }: BatchFooterProps) {
  const { t } = useTranslation();
  const counted = useCounted();
  const { batch, progress, report, addError } = state;
  const { ready, looking } = summarizeBatch(batch);
  const addLabel =
    batch.destination === "collection"
      ? "library.batch.addAllCollection"
      : "library.batch.addAllSaved";

  return (
    <>
      <View style={progress || report ? styles.status : styles.noStatus}>
        {/* It stands before its text comes, or the text isn't read out. */}
        <View aria-live="polite" style={styles.statusText}>
          {progress ? (
            <ProgressText progress={progress} />
          ) : (
            report && <ReportText report={report} />
          )}
        </View>
        {progress && (
          <Button
            label={t("common.cancel")}
            variant="secondary"
            size="small"
            loading={progress.isCancelled}
            onPress={scan.cancelAdding}
          />
        )}
      </View>
      <ErrorText message={addError === null ? null : getErrorMessage(addError)} />
      {progress ? null : report && ready === 0 ? (
        <NextSteps report={report} onScanMore={scan.dismissReport} />
      ) : (
        <Button
          label={t(addLabel, counted(ready))}
          disabled={ready === 0 || looking > 0}
          onPress={() => void scan.addAll()}
        />
      )}
    </>
  );
}

function ReportText({ report }: { report: BatchReport }) {
  const { t } = useTranslation();
  const counted = useCounted();
  return (
    <>
      <ThemedText type="smallBold">
        {t("library.batch.report", {
          added: counted(report.added).formatted,
          failed: counted(report.failed).formatted,
        })}
      </ThemedText>
      {report.stoppedByLimit && (
        <ThemedText type="small" themeColor="textSecondary">
          {t("library.batch.limitReached")}
        </ThemedText>
      )}
    </>
  );
}

function ProgressText({ progress }: { progress: BatchProgress }) {
  const { t } = useTranslation();
  const counted = useCounted();
  const done = counted(progress.done).formatted;
  const total = counted(progress.total).formatted;
  return (
    <ThemedText type="small">
      {progress.isWaiting ? t("library.batch.waiting") : t("library.batch.adding", { done, total })}
    </ThemedText>
  );
}

function NextSteps({ report, onScanMore }: { report: BatchReport; onScanMore: () => void }) {
  const { t } = useTranslation();
  const canScan = useCanScan();
  const goToBooks = () => showTabStart("(books)", "/", { isLeavingPage: true });
  const { addedWorkIds, destination } = report;

  return (
    <>
      {addedWorkIds.length > 0 ? (
        <>
          <Button
            label={t("library.batch.reviewEach")}
            onPress={() => {
              setReviewQueue({ workIds: addedWorkIds, destination });
              replacePage("/review-books");
            }}
          />
          <Button label={t("library.batch.skipForNow")} variant="ghost" onPress={goToBooks} />
        </>
      ) : (
        <Button label={t("library.batch.viewBooks")} onPress={goToBooks} />
      )}
      <Button
        label={t(canScan ? "library.batch.scanMore" : "library.batch.moreWithoutCamera")}
        icon={canScan ? ScanBarcode : undefined}
        variant="secondary"
        onPress={onScanMore}
      />
    </>
  );
}

const styles = StyleSheet.create({
  status: { flexDirection: "row", alignItems: "center", gap: Spacing.three },
  noStatus: { position: "absolute" },
  statusText: { flex: 1 },
});
