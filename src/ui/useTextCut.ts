import { useState } from "react";
import type { TextLayoutEvent } from "react-native";

/** Whether a text is longer than its lines; `measure` goes on the text while it is cut. */
export function useTextCut(text: string, lines: number) {
  const [isCut, setIsCut] = useState(false);

  function onTextLayout({ nativeEvent }: TextLayoutEvent) {
    const shown = nativeEvent.lines.slice(0, lines).map((line) => line.text);
    setIsCut(shown.join("").trimEnd().length < text.trimEnd().length);
  }
  return { isCut, measure: { onTextLayout } };
}
