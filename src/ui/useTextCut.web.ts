import { useLayoutEffect, useRef, useState } from "react";
import type { Text } from "react-native";

/** A browser doesn't tell a text's lines, but a cut text is higher than what is shown of it. */
export function useTextCut(text: string, lines: number) {
  const [isCut, setIsCut] = useState(false);
  const shown = useRef<Text>(null);

  function measure() {
    if (!shown.current) return;
    const { scrollHeight, clientHeight } = shown.current as unknown as HTMLElement;
    // Under another page it has no size. What hangs on the answer stays, or the page would move meanwhile.
    if (clientHeight > 0) setIsCut(scrollHeight > clientHeight + 1);
  }
  // Before it is painted: a button that came a moment later would push down what stands below.
  useLayoutEffect(measure, [text, lines]);
  return { isCut, measure: { ref: shown, onLayout: measure } };
}
