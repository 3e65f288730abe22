import { Pressable, type PressableProps, StyleSheet } from "react-native";

import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";

interface TextLinkProps extends Pick<PressableProps, "aria-label" | "aria-expanded" | "onPress"> {
  label: string;
}

/** A button that reads as a part of the text around it. */
export function TextLink({ label, ...props }: TextLinkProps) {
  return (
    <Pressable
      role="button"
      hitSlop={Spacing.two}
      style={({ pressed }) => [styles.link, pressed && styles.pressed]}
      {...props}
    >
      <ThemedText type="small" themeColor="accent">
        {label}
      </ThemedText>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  link: {
    alignSelf: "flex-start",
    // Wider than the text, so that a pointer's shade or a focus ring doesn't touch it.
    paddingHorizontal: Spacing.one,
    marginHorizontal: -Spacing.one,
    borderRadius: Spacing.one,
  },
  pressed: { opacity: 0.7 },
});
