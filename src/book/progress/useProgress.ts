import { useFocusEffect } from "expo-router";
import { useCallback, useEffect, useRef, useState } from "react";

import { getReadingProgress, logReadingProgress } from "@/library/progress";
import type { ProgressUpdate } from "@/library/progressRules";
import { useLoad } from "@/ui/hooks";

/** How far the reader is with the book that they are reading. */
export function useProgress(workId: string, isReading: boolean) {
  const [isEditing, setIsEditing] = useState(false);
  const { data, error, isLoading, reload } = useLoad(
    async () => (isReading ? ((await getReadingProgress([workId]))[0] ?? null) : null),
    [workId, isReading],
  );

  // Coming back to the page reads again, but leaves an entry that is being typed alone.
  const isEditingNow = useRef(isEditing);
  useEffect(() => {
    isEditingNow.current = isEditing;
  }, [isEditing]);
  const hasBeenFocused = useRef(false);
  useFocusEffect(
    useCallback(() => {
      if (hasBeenFocused.current && !isEditingNow.current) void reload();
      hasBeenFocused.current = true;
    }, [reload]),
  );

  return {
    progress: data ?? null,
    isLoaded: !isLoading && error === null,
    isUnavailable: error !== null,
    isEditing,
    setIsEditing,
    reload,
    async save(update: ProgressUpdate) {
      await logReadingProgress(workId, update);
      void reload();
    },
  };
}
