import { ThemedText } from "./ThemedText";

/** Says that something went well. A screen reader says it too, after what it is reading. */
export function PoliteNote({ children }: { children: string | null | undefined }) {
  return (
    <ThemedText type="small" themeColor="success" aria-live="polite" style={!children && hidden}>
      {children}
    </ThemedText>
  );
}

// The live region has to stand before its text comes, or the text isn't read out.
const hidden = { position: "absolute", width: 1, height: 1, opacity: 0 } as const;
