import type { ReactNode } from "react";
import { Platform, Pressable, type PressableProps, StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { openBookPage } from "@/navigation/navigation";
import { BookCover } from "@/ui/BookCover";
import { Spacing, type ThemeColorName } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { useTheme } from "@/ui/useTheme";

import type { ChatMessage, MessageBook } from "../messages";
import type { MessageTexts } from "./messageTexts";

/** The reader's own words stand on the accent colour, or on its surface when a book or a place goes with them. */
type BubbleTone = "strong" | "quiet" | "other";

const TEXT: Record<BubbleTone, ThemeColorName> = {
  strong: "background",
  quiet: "text",
  other: "text",
};
const QUOTE_GROUND: Record<BubbleTone, ThemeColorName> = {
  strong: "accentSurface",
  quiet: "background",
  other: "backgroundSelected",
};

interface BubbleContentProps {
  message: ChatMessage;
  texts: MessageTexts;
  sectionLabel: string | null;
  tone: BubbleTone;
  /** That of the bubble: the card of a book in it takes all touches to itself. */
  longPress: Pick<PressableProps, "onLongPress" | "delayLongPress">;
}

export function BubbleContent(props: BubbleContentProps) {
  const { message, texts, sectionLabel, tone, longPress } = props;
  const { t } = useTranslation();
  const { name, place, text, quote } = texts;
  const { isDeleted, replyTo, question, book } = message;

  return (
    <>
      {place && (
        <ThemedText
          themeColor={tone === "other" ? "textSecondary" : "accent"}
          numberOfLines={1}
          style={styles.place}
        >
          {sectionLabel
            ? t("chat.conversation.senderInSection", { name, section: sectionLabel })
            : t("chat.conversation.senderAtPosition", { name, percent: place })}
        </ThemedText>
      )}
      {!isDeleted && replyTo && (
        <Quote ground={QUOTE_GROUND[tone]}>
          {quote ? (
            <>
              <ThemedText type="smallBold" numberOfLines={1}>
                {quote.name}
              </ThemedText>
              {quote.text !== "" && (
                <ThemedText type="small" themeColor="textSecondary" numberOfLines={2}>
                  {quote.text}
                </ThemedText>
              )}
            </>
          ) : (
            <ThemedText type="small" themeColor="textSecondary" style={styles.italic}>
              {t("chat.conversation.replyUnavailable")}
            </ThemedText>
          )}
        </Quote>
      )}
      {!isDeleted && question && (
        <Quote ground={QUOTE_GROUND[tone]}>
          <ThemedText type="smallBold" themeColor="accent" numberOfLines={1}>
            {t("readingSchedule.questions.quoteLabel")}
          </ThemedText>
          <ThemedText type="small" themeColor="textSecondary" numberOfLines={3}>
            {question.body}
          </ThemedText>
        </Quote>
      )}
      {!isDeleted && book && <SharedBook book={book} longPress={longPress} />}
      {text !== "" && (
        <ThemedText
          // On a phone a long press opens the message's options.
          selectable={Platform.OS === "web" && !isDeleted}
          themeColor={isDeleted && tone !== "strong" ? "textSecondary" : TEXT[tone]}
          style={isDeleted && styles.italic}
        >
          {text}
        </ThemedText>
      )}
    </>
  );
}

function Quote({ ground, children }: { ground: ThemeColorName; children: ReactNode }) {
  const palette = useTheme();
  return (
    <View
      style={[styles.quote, { backgroundColor: palette[ground], borderLeftColor: palette.accent }]}
    >
      {children}
    </View>
  );
}

type SharedBookProps = Pick<BubbleContentProps, "longPress"> & { book: MessageBook };

function SharedBook({ book, longPress }: SharedBookProps) {
  const { t } = useTranslation();
  const authors = book.authors.join(", ");
  return (
    <Pressable
      role="link"
      aria-label={t("chat.conversation.openBook", { title: book.title })}
      onPress={() => openBookPage(book.workId)}
      {...longPress}
      style={({ pressed }) => [styles.book, pressed && styles.pressed]}
    >
      <View aria-hidden>
        <BookCover url={book.coverUrl} title={book.title} author={authors} width={46} />
      </View>
      <View style={styles.bookText}>
        <ThemedText numberOfLines={2}>{book.title}</ThemedText>
        {authors !== "" && (
          <ThemedText type="small" themeColor="textSecondary" numberOfLines={1}>
            {authors}
          </ThemedText>
        )}
        <ThemedText type="smallBold" themeColor="accent">
          {t("chat.conversation.openBookAction")}
        </ThemedText>
      </View>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  place: { fontSize: 12, lineHeight: 16 },
  italic: { fontStyle: "italic" },
  quote: {
    borderLeftWidth: 3,
    borderRadius: Spacing.one,
    paddingVertical: Spacing.one,
    paddingHorizontal: Spacing.two,
  },
  book: { flexDirection: "row", alignItems: "center", gap: Spacing.two },
  bookText: { flexShrink: 1, minWidth: 140 },
  pressed: { opacity: 0.6 },
});
