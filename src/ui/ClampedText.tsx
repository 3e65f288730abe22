import { useState } from "react";
import { Pressable, StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";

import { ThemedText, type ThemedTextProps } from "./ThemedText";
import { useTextCut } from "./useTextCut";

interface ClampedTextProps extends ThemedTextProps {
  children: string;
  /** How many are shown at first. */
  lines: number;
  /** "Show more", unless something else is said. */
  moreLabel?: string;
}

/** A long text that begins short. Only one that is longer than its lines has a button. */
export function ClampedText({ children, lines, moreLabel, ...props }: ClampedTextProps) {
  const { t } = useTranslation();
  const [isWhole, setIsWhole] = useState(false);
  const { isCut, measure } = useTextCut(children, lines);

  return (
    <View>
      <ThemedText {...props} {...(!isWhole && measure)} numberOfLines={isWhole ? undefined : lines}>
        {children}
      </ThemedText>
      {isCut && (
        <Pressable
          role="button"
          aria-expanded={isWhole}
          onPress={() => setIsWhole(!isWhole)}
          style={({ pressed }) => [styles.button, pressed && styles.pressed]}
        >
          <ThemedText type="smallBold" themeColor="accent">
            {isWhole ? t("book.showLess") : (moreLabel ?? t("book.showMore"))}
          </ThemedText>
        </Pressable>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  button: { alignSelf: "flex-start", minHeight: 44, justifyContent: "center" },
  pressed: { opacity: 0.6 },
});
