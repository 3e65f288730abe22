import {
  createContext,
  type ReactNode,
  use,
  useCallback,
  useId,
  useLayoutEffect,
  useState,
} from "react";

import { useAskBeforeClosing } from "./useBrowserLeave";

/** Told by each editor of a page whether it holds something unsaved. */
export interface DraftTracker {
  report: (editorId: string, isDirty: boolean) => void;
}

const DraftTrackerContext = createContext<DraftTracker | null>(null);

/** For a page with editors in it: the tracker to hand down, and whether anything is unsaved. */
export function useDraftTracker() {
  const [dirtyEditors, setDirtyEditors] = useState<ReadonlySet<string>>(new Set());
  const report = useCallback((editorId: string, isDirty: boolean) => {
    setDirtyEditors((last) => {
      if (last.has(editorId) === isDirty) return last;
      const next = new Set(last);
      if (isDirty) next.add(editorId);
      else next.delete(editorId);
      return next;
    });
  }, []);
  const [tracker] = useState<DraftTracker>(() => ({ report }));

  return { tracker, hasUnsavedChanges: dirtyEditors.size > 0 };
}

export function UnsavedChangesProvider(props: { tracker: DraftTracker; children: ReactNode }) {
  return <DraftTrackerContext value={props.tracker}>{props.children}</DraftTrackerContext>;
}

/** For an editor: tells the page it stands on whether its input differs from what is saved. */
export function useUnsavedChanges(isDirty: boolean): void {
  const tracker = use(DraftTrackerContext);
  const editorId = useId();

  // Not a drawing later: the reader may type and go back in the same instant.
  useLayoutEffect(() => tracker?.report(editorId, isDirty), [tracker, editorId, isDirty]);
  useLayoutEffect(() => () => tracker?.report(editorId, false), [tracker, editorId]);
  // Also on a page that can be left without a question.
  useAskBeforeClosing(isDirty);
}
