import { useState } from "react";

import { makeRequestKey } from "@/backend/requestKey";

interface BegunNote {
  /** Made once, so that the entry is added once however often it is sent. */
  id: string;
  /** Beside the page that the reader has come to, and not at the top. */
  isAtPlace: boolean;
  /** Until it is shown: it may come back into view as the reader scrolls and orders the notes. */
  takesFocus: boolean;
}

const makeNote = (isAtPlace: boolean): BegunNote => ({
  id: makeRequestKey(),
  isAtPlace,
  takesFocus: true,
});

/** The new entry that is being written on a book's page of notes, if there is one. */
export function useBegunNote(startsAdding: boolean) {
  const [begun, setBegun] = useState(() => (startsAdding ? makeNote(false) : null));
  return {
    begun,
    /** What is being typed elsewhere on the page comes along. */
    begin: (isAtPlace: boolean) =>
      setBegun((last) => ({ ...makeNote(isAtPlace), ...(last && { id: last.id }) })),
    markShown: () => setBegun((last) => last && { ...last, takesFocus: false }),
    close: () => setBegun(null),
  };
}
