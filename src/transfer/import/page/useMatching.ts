import { useFocusEffect } from "expo-router";
import { useCallback, useEffect, useState } from "react";
import { AppState } from "react-native";

import { useStable } from "@/ui/hooks";

import {
  getImportErrorText,
  ImportRequestError,
  type ImportStatus,
  matchNextRows,
} from "../imports";

type MatchingNotice = "waiting" | "dailyLimit" | null;

const PAUSE_MS = 4000;

export interface MatchingPasses {
  /** Shows what a pass has done. */
  onPass: (status: ImportStatus) => Promise<void>;
  /** The import has ended on another device. */
  onGone: () => Promise<void>;
}

/** Has the rows matched, pass after pass, for as long as it is used. */
export function useMatching(importId: string, { onPass, onGone }: MatchingPasses) {
  const [notice, setNotice] = useState<MatchingNotice>(null);
  const [error, setError] = useState<string | null>(null);
  const [round, setRound] = useState(0);
  const isOver = notice === "dailyLimit";

  const runPass = useStable(async (): Promise<MatchingNotice> => {
    try {
      const { status, isWaiting, isOverDailyLimit } = await matchNextRows(importId);
      if (status === "missing") throw new ImportRequestError("failed");
      await onPass(status);
      if (isOverDailyLimit) return "dailyLimit";
      return isWaiting ? "waiting" : null;
    } catch (failure) {
      const code = failure instanceof ImportRequestError ? failure.code : "failed";
      if (code === "busy") return "waiting";
      if (code === "daily_limit") return "dailyLimit";
      if (code === "unavailable") await onGone();
      throw failure;
    }
  });

  useEffect(() => {
    if (isOver) return;
    let isUsed = true;
    const run = async () => {
      for (let failures = 0; isUsed;) {
        const outcome = await runPass().catch((failure: unknown) => ({ failure }));
        if (!isUsed) return;
        const hasFailed = outcome !== null && typeof outcome === "object";
        failures = hasFailed ? failures + 1 : 0;
        // A connection that is lost for a moment is no news.
        setError(hasFailed && failures > 1 ? getImportErrorText(outcome.failure) : null);
        if (!hasFailed) setNotice(outcome);
        if (outcome === "dailyLimit") return;
        if (outcome !== null) await new Promise((resolve) => setTimeout(resolve, PAUSE_MS));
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
  useEffect(() => {
    const subscription = AppState.addEventListener("change", (state) => {
      if (state === "active") tryAgain();
    });
    return () => subscription.remove();
  }, [tryAgain]);

  /** Goes on at once instead of after the pause. */
  const retry = () => {
    setError(null);
    setRound(round + 1);
  };
  return { notice, error, retry };
}
