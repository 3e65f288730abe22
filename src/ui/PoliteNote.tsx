import type { ThemeColorName } from "./theme";
import { ThemedText, type ThemedTextType } from "./ThemedText";

interface PoliteNoteProps {
  children: string | null | undefined;
  type?: ThemedTextType;
  themeColor?: ThemeColorName;
}

/** Says that something went well. A screen reader says it too, after what it is reading. */
export function PoliteNote({ children, type = "small", themeColor = "success" }: PoliteNoteProps) {
  return (
    <ThemedText type={type} themeColor={themeColor} aria-live="polite" style={!children && hidden}>
      {children}
    </ThemedText>
  );
}

// The live region has to stand before its text comes, or the text isn't read out.
const hidden = { position: "absolute", width: 1, height: 1, opacity: 0 } as const;
