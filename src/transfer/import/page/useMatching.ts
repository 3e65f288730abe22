import { useFocusEffect } from "expo-router";
import { useCallback, useEffect, useState } from "react";

import { useStable } from "@/ui/hooks";
import { onForeground } from "@/ui/returns";

import {
  getImportErrorText,
  ImportRequestError,
  type ImportStatus,
  matchNextRows,
} from "../imports";

/** What comes after a pass: the next one at once or after a pause, tomorrow, or nothing more. */
type NextStep = "next" | "waiting" | "dailyLimit" | "end";

const PAUSE_MS = 4000;

export interface MatchingPasses {
  /** Shows what a pass has done. */
  onPass: (status: ImportStatus) => Promise<void>;
  /** The import has ended on another device. */
  onGone: () => Promise<void>;
}

/** Has the rows matched, pass after pass, for as long as it is used. */
export function useMatching(importId: string, { onPass, onGone }: MatchingPasses) {
  const [notice, setNotice] = useState<"waiting" | "dailyLimit" | null>(null);
  const [error, setError] = useState<string | null>(null);
  const [round, setRound] = useState(0);
  const isOver = notice === "dailyLimit";

  const runPass = useStable(async (): Promise<NextStep> => {
    try {
      const { status, isWaiting, isOverDailyLimit } = await matchNextRows(importId);
      if (status === "missing") throw new ImportRequestError("failed");
      await onPass(status);
      if (status !== "matching") return "end";
      if (isOverDailyLimit) return "dailyLimit";
      return isWaiting ? "waiting" : "next";
    } catch (failure) {
      const code = failure instanceof ImportRequestError ? failure.code : "failed";
      if (code === "busy") return "waiting";
      if (code === "daily_limit") return "dailyLimit";
      if (code !== "unavailable") throw failure;
      await onGone();
      return "end";
    }
  });

  useEffect(() => {
    if (isOver) return;
    let isUsed = true;
    const run = async () => {
      let failures = 0;
      for (let step: NextStep = "next"; isUsed && (step === "next" || step === "waiting");) {
        try {
          step = await runPass();
          if (!isUsed) return;
          failures = 0;
          setError(null);
          setNotice(step === "waiting" || step === "dailyLimit" ? step : null);
        } catch (failure) {
          if (!isUsed) return;
          step = "waiting";
          failures += 1;
          // A connection that is lost for a moment is no news.
          if (failures > 1) setError(getImportErrorText(failure));
        }
        if (step === "waiting") await new Promise((resolve) => setTimeout(resolve, PAUSE_MS));
      }
    };
    void run();
    return () => {
      isUsed = false;
    };
  }, [importId, isOver, round, runPass]);

  // By the time the reader comes back, to the page or to the app, it may be another day.
  const tryAgain = useCallback(
    () => setNotice((last) => (last === "dailyLimit" ? null : last)),
    [],
  );
  useFocusEffect(tryAgain);
  useEffect(() => onForeground(tryAgain), [tryAgain]);

  /** Goes on at once instead of after the pause. */
  const retry = () => {
    setError(null);
    setRound(round + 1);
  };
  return { notice, error, retry };
}
