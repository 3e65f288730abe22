import { useState } from "react";

import { useDebounced } from "./hooks";

/**
 * What a search field holds, and what to look for: known once the typing pauses, or at once when the
 * field is emptied or `submit` is called.
 */
export function useSearchText() {
  const [text, setText] = useState("");
  const [submitted, setSubmitted] = useState("");
  const typed = text.trim();
  const settled = useDebounced(typed, typed === "" ? 0 : 300);
  return {
    text,
    setText,
    query: typed === submitted ? typed : settled,
    submit: () => setSubmitted(typed),
  };
}
