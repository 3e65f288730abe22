import { ThemedText } from "./ThemedText";

/** Names a part of a long page. */
export function SectionHeading({ children }: { children: string }) {
  return (
    <ThemedText type="smallBold" themeColor="accent" role="heading">
      {children}
    </ThemedText>
  );
}
