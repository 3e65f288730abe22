import { useRef } from "react";

import { makeRequestKey } from "@/backend/requestKey";

import { useStable } from "./hooks";

/**
 * For adding something under an id made here. A try without an answer may have arrived all the same: the
 * very same content then goes out under the same id again, and counts once.
 */
export function useSendOnce<Content, Result>(
  send: (id: string, content: Content) => Promise<Result>,
): (content: Content) => Promise<Result> {
  const unanswered = useRef<{ id: string; text: string } | null>(null);
  return useStable(async (content) => {
    const text = JSON.stringify(content);
    if (unanswered.current?.text !== text) unanswered.current = { id: makeRequestKey(), text };
    const result = await send(unanswered.current.id, content);
    unanswered.current = null;
    return result;
  });
}
