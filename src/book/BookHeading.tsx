import { Pressable, StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { joinParts } from "@/backend/text";
import type { AuthorRef } from "@/catalog/books";
import { useLanguageName } from "@/catalog/languageNames";
import { openPage } from "@/navigation/navigation";
import { useCounted } from "@/ui/formatLocale";
import { StarRatingDisplay, useFormatStars } from "@/ui/StarRating";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";

import { useBookLayout } from "./bookLayout";
import { useBookPage } from "./bookPage";
import { getShownAverage } from "./reviews/bookReviews";

export function BookHeading() {
  const { t } = useTranslation();
  const { isWide } = useBookLayout();
  const { data, edition, title, originalTitle } = useBookPage();
  const { book, rating } = data;
  const average = rating ? getShownAverage(rating) : null;
  const facts = joinParts(
    book.firstPublishedYear ? t("book.firstPublished", { year: book.firstPublishedYear }) : null,
    edition?.pageCount ? t("book.pagesCount", { count: edition.pageCount }) : null,
    useLanguageName(edition?.language),
  );

  return (
    <View style={styles.heading}>
      <ThemedText type="subtitle" role="heading" style={isWide ? styles.largeTitle : styles.title}>
        {title}
      </ThemedText>
      {originalTitle && (
        <ThemedText type="small" themeColor="textSecondary">
          {t("book.originalTitle", { title: originalTitle })}
        </ThemedText>
      )}
      {book.subtitle && <ThemedText themeColor="textSecondary">{book.subtitle}</ThemedText>}
      {book.authorRefs.length > 0 && <Authors authors={book.authorRefs} />}
      {facts !== "" && (
        <ThemedText type="small" themeColor="textSecondary">
          {facts}
        </ThemedText>
      )}
      {rating && average !== null && (
        <RatingLink workId={book.id} average={average} ratings={rating.ratings} />
      )}
    </View>
  );
}

function Authors({ authors }: { authors: readonly AuthorRef[] }) {
  const { t } = useTranslation();
  return (
    <ThemedText>
      {authors.map(({ id, name }, index) => (
        <ThemedText key={id}>
          {index > 0 && ", "}
          <ThemedText
            role="link"
            accessibilityHint={t("author.openHint")}
            themeColor="accent"
            onPress={() => openPage({ pathname: "/author/[authorId]", params: { authorId: id } })}
            style={styles.author}
          >
            {name}
          </ThemedText>
        </ThemedText>
      ))}
    </ThemedText>
  );
}

function RatingLink(props: { workId: string; average: number; ratings: number }) {
  const { workId, average } = props;
  const { t } = useTranslation();
  const formatStars = useFormatStars();
  const ratings = useCounted()(props.ratings);
  return (
    <Pressable
      role="link"
      aria-label={t("book.rating.averageLabel", { ...ratings, stars: formatStars(average) })}
      accessibilityHint={t("book.rating.openReviews")}
      onPress={() => openPage({ pathname: "/book/[workId]/reviews", params: { workId } })}
      style={({ pressed }) => [styles.rating, pressed && styles.pressed]}
    >
      <StarRatingDisplay stars={average} size={14} hasNumber />
      <ThemedText type="small" themeColor="textSecondary">
        {t("book.rating.ratingCount", ratings)}
      </ThemedText>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  heading: { flex: 1, minWidth: 0, gap: Spacing.one },
  title: { fontSize: 22, lineHeight: 28 },
  largeTitle: { fontSize: 30, lineHeight: 36 },
  author: { fontWeight: 600 },
  rating: {
    minHeight: 36,
    flexDirection: "row",
    flexWrap: "wrap",
    alignItems: "center",
    columnGap: Spacing.two,
  },
  pressed: { opacity: 0.6 },
});
