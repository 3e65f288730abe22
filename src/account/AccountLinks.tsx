import { type Href, Link } from "expo-router";
import { Pressable, StyleSheet } from "react-native";

import { ThemedText } from "@/ui/ThemedText";

/** Leads to another account page. The sign-in page always lies below, with what was typed there. */
export function PageLink({ href, children }: { href: Href; children: string }) {
  return (
    <Link href={href} dismissTo={href === "/sign-in"} asChild>
      <Pressable role="link" style={styles.touchArea}>
        <ThemedText type="link" themeColor="accent" style={styles.label}>
          {children}
        </ThemedText>
      </Pressable>
    </Link>
  );
}

interface LinkButtonProps {
  onPress: () => void;
  disabled?: boolean;
  children: string;
}

/** Looks like a link and does something on this page. */
export function LinkButton({ onPress, disabled, children }: LinkButtonProps) {
  return (
    <Pressable
      role="button"
      disabled={disabled}
      style={[styles.touchArea, disabled && styles.disabled]}
      onPress={onPress}
    >
      <ThemedText type="link" themeColor="accent" style={styles.label}>
        {children}
      </ThemedText>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  touchArea: { minHeight: 44, justifyContent: "center", alignItems: "center" },
  label: { fontWeight: 600, textAlign: "center" },
  disabled: { opacity: 0.6 },
});
