import { createContext, type ReactNode, use, useState, useSyncExternalStore } from "react";

import { createStore } from "@/backend/store";
import { useUnsavedChanges } from "@/ui/drafts";

import type { NoteDraft } from "./noteRules";

interface OpenEditor {
  initial: NoteDraft;
  draft: NoteDraft;
}

type OpenEditors = ReadonlyMap<string, OpenEditor>;

const OpenEditorsContext = createContext(createStore<OpenEditors>(new Map()));

function isChanged({ initial, draft }: OpenEditor): boolean {
  return JSON.stringify(initial) !== JSON.stringify(draft);
}

/**
 * Around a page with notes: keeps what is typed in their editors, which come and go as the reader filters,
 * orders and scrolls the notes.
 */
export function OpenEditorsProvider({ children }: { children: ReactNode }) {
  const [editors] = useState(() => createStore<OpenEditors>(new Map()));
  const hasChanges = () => [...editors.get().values()].some(isChanged);
  useUnsavedChanges(useSyncExternalStore(editors.subscribe, hasChanges, hasChanges));
  return <OpenEditorsContext value={editors}>{children}</OpenEditorsContext>;
}

/** The editor of one note, which begins with `initial`. It is open as long as it has a draft. */
export function useOpenEditor(noteId: string, initial: NoteDraft) {
  const editors = use(OpenEditorsContext);
  const read = () => editors.get().get(noteId);
  const editor = useSyncExternalStore(editors.subscribe, read, read);

  function set(next: OpenEditor | null): void {
    const changed = new Map(editors.get());
    if (next) changed.set(noteId, next);
    else changed.delete(noteId);
    editors.set(changed);
  }
  return {
    isOpen: editor !== undefined,
    draft: editor?.draft ?? initial,
    change(changes: Partial<NoteDraft>) {
      const { initial: first, draft } = read() ?? { initial, draft: initial };
      set({ initial: first, draft: { ...draft, ...changes } });
    },
    close: () => set(null),
  };
}
