import { useFocusEffect } from "expo-router";
import { useCallback, useState } from "react";

import { useTranslation } from "@/backend/i18n";
import { Button } from "@/ui/Button";
import { ButtonRow } from "@/ui/ButtonRow";
import { Card } from "@/ui/Card";
import { formatTime } from "@/ui/days";
import { useCounted, useFormatLocale } from "@/ui/formatLocale";
import { useAction } from "@/ui/hooks";
import { ThemedText } from "@/ui/ThemedText";

import {
  crashReportingStatus,
  getWaitingCrashReportCount,
  sendWaitingCrashReports,
  useCrashReportsEnabled,
} from "./reporting";
import type { FlushResult } from "./slipwake";
import { breakNextRender, crashApp, rejectPromise, throwIfBroken } from "./testFaults";

/** Lets an admin see crash reporting work on their own phone. */
export function CrashTestCard({ onSent }: { onSent: () => void }) {
  const { t } = useTranslation();
  const counted = useCounted();
  const describeOutcome = useOutcomeText();
  const isEnabled = useCrashReportsEnabled();
  const [waitingCount, setWaitingCount] = useState(getWaitingCrashReportCount);
  const [outcome, setOutcome] = useState<string | null>(null);
  const countWaiting = useCallback(() => setWaitingCount(getWaitingCrashReportCount()), []);
  useFocusEffect(countWaiting);

  const send = useAction(async () => {
    const result = await sendWaitingCrashReports();
    setOutcome(describeOutcome(result));
    if (result.status === "sent") onSent();
    countWaiting();
  });

  const [fault, setFault] = useState<{ error: unknown } | null>(null);
  // React draws a failed tree a second time before it gives up: the error has to be thrown again,
  // until the crash screen's retry brings a fresh card.
  if (fault) throw fault.error;

  function breakScreen() {
    breakNextRender();
    try {
      throwIfBroken();
    } catch (error) {
      setFault({ error });
    }
  }

  return (
    <Card>
      <ThemedText type="smallBold">{t("crashReports.admin.test.title")}</ThemedText>
      <ThemedText type="small" themeColor="textSecondary">
        {t("crashReports.admin.test.intro")}
      </ThemedText>
      {!isEnabled && (
        <ThemedText type="small" themeColor="danger">
          {t("crashReports.admin.test.switchedOff")}
        </ThemedText>
      )}
      {!crashReportingStatus.errorHandler && (
        <ThemedText type="small" themeColor="danger">
          {t("crashReports.admin.test.noHandler")}
        </ThemedText>
      )}
      <ThemedText type="small">
        {t("crashReports.admin.test.waiting", counted(waitingCount))}
      </ThemedText>
      <ThemedText type="small" themeColor="textSecondary" aria-live="polite">
        {outcome}
      </ThemedText>
      <ButtonRow>
        <Button
          label={t("crashReports.admin.test.crash")}
          variant="secondary"
          size="small"
          onPress={() => {
            crashApp();
            // In a browser the page stays.
            setTimeout(countWaiting, 500);
          }}
        />
        <Button
          label={t("crashReports.admin.test.breakScreen")}
          variant="secondary"
          size="small"
          onPress={breakScreen}
        />
        <Button
          label={t("crashReports.admin.test.rejectPromise")}
          variant="secondary"
          size="small"
          onPress={() => {
            rejectPromise();
            setTimeout(countWaiting, 500);
          }}
        />
        <Button
          label={t("crashReports.admin.test.sendNow")}
          size="small"
          onPress={send.run}
          loading={send.isBusy}
        />
      </ButtonRow>
      {!crashReportingStatus.promiseRejections && (
        <ThemedText type="small" themeColor="textSecondary">
          {t("crashReports.admin.test.rejectionsReleaseOnly")}
        </ThemedText>
      )}
    </Card>
  );
}

function useOutcomeText(): (result: FlushResult) => string {
  const { t } = useTranslation();
  const counted = useCounted();
  const locale = useFormatLocale();

  return (result) => {
    switch (result.status) {
      case "sent":
        return t("crashReports.admin.test.outcome.sent", counted(result.count));
      case "empty":
        return t("crashReports.admin.test.outcome.empty");
      case "not-ready":
        return t("crashReports.admin.test.outcome.notReady");
      default: {
        const time = formatTime(new Date(result.retryAt), locale);
        return t(`crashReports.admin.test.outcome.${result.status}`, { time });
      }
    }
  };
}
