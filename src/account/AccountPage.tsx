import type { ReactNode } from "react";
import { StyleSheet, useWindowDimensions, View } from "react-native";

import { Screen } from "@/ui/Screen";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";

import { QuillMark } from "./QuillMark";

const COLUMN_WIDTH = 440;

/** Invisible; a line doesn't break beside it. */
const WORD_JOINER = "\u2060";

interface AccountPageProps {
  title: string;
  intro?: string;
  children: ReactNode;
}

/** The frame of the pages outside the app: our mark, the title, and a narrow column with a form. */
export function AccountPage({ title, intro, children }: AccountPageProps) {
  const { width, height } = useWindowDimensions();
  const isWide = width > 2 * COLUMN_WIDTH;

  return (
    <Screen maxWidth={COLUMN_WIDTH}>
      <View style={[styles.header, { paddingTop: height * (isWide ? 0.1 : 0.04) }]}>
        <View style={styles.mark}>
          <QuillMark size={80} />
        </View>
        <ThemedText type="subtitle" role="heading" style={styles.centred}>
          {title}
        </ThemedText>
        {intro && (
          <ThemedText themeColor="textSecondary" style={styles.centred}>
            {intro.replace("6-digit", `6-${WORD_JOINER}digit`)}
          </ThemedText>
        )}
      </View>
      {/* A real form in the browser, for its password manager. */}
      <View role="form" style={styles.form}>
        {children}
      </View>
    </Screen>
  );
}

const styles = StyleSheet.create({
  header: { gap: Spacing.two, paddingBottom: Spacing.two },
  mark: { alignItems: "center" },
  centred: { textAlign: "center" },
  form: { gap: Spacing.three },
});
