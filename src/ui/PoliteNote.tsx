import type { ThemeColorName } from "./theme";
import { ThemedText } from "./ThemedText";

interface PoliteNoteProps {
  children: string | null | undefined;
  themeColor?: ThemeColorName;
}

/** Says that something went well. A screen reader says it too, after what it is reading. */
export function PoliteNote({ children, themeColor = "success" }: PoliteNoteProps) {
  return (
    <ThemedText type="small" themeColor={themeColor} aria-live="polite" style={!children && hidden}>
      {children}
    </ThemedText>
  );
}

// The live region has to stand before its text comes, or the text isn't read out.
const hidden = { position: "absolute", width: 1, height: 1, opacity: 0 } as const;
