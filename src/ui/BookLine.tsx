import type { ReactNode } from "react";
import { StyleSheet, View } from "react-native";

import { BookCover } from "./BookCover";
import { Spacing } from "./theme";
import { ThemedText } from "./ThemedText";

interface BookLineProps {
  title: string;
  titleLines?: number;
  author?: string;
  coverUrl: string | null | undefined;
  coverWidth?: number;
  /** Under the author, such as stars or a status. */
  children?: ReactNode;
  /** At the end of the line, such as a button. */
  end?: ReactNode;
}

/** A book in a list: its cover, title and author. Its row makes it pressable. */
export function BookLine({
  title,
  titleLines = 2,
  author,
  coverUrl,
  coverWidth = 44,
  children,
  end,
}: BookLineProps) {
  return (
    <View style={styles.line}>
      <View aria-hidden>
        <BookCover url={coverUrl} title={title} author={author} width={coverWidth} />
      </View>
      <View style={styles.text}>
        <ThemedText type="smallBold" numberOfLines={titleLines}>
          {title}
        </ThemedText>
        {Boolean(author) && (
          <ThemedText type="small" themeColor="textSecondary" numberOfLines={1}>
            {author}
          </ThemedText>
        )}
        {children}
      </View>
      {end}
    </View>
  );
}

const styles = StyleSheet.create({
  line: { flexDirection: "row", alignItems: "center", gap: Spacing.three },
  text: { flex: 1, gap: Spacing.half },
});
