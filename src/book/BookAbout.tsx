import ChevronDown from "lucide-react-native/icons/chevron-down";
import { useState } from "react";
import { Pressable, StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { GENRE_KEYS, type GenreSlug } from "@/catalog/genres";
import { BookSectionTitle, BookSubheading } from "@/library/BookSectionTitle";
import { openPage } from "@/navigation/navigation";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { useTheme } from "@/ui/useTheme";

import { BookEditionDetails } from "./BookEditionDetails";
import { useBookPage } from "./bookPage";
import { cleanDescription, pickBookGenres } from "./bookTexts";
import { LinkChip } from "./LinkChip";

const SHOWN_TAGS = 5;

export function BookAbout() {
  const { t } = useTranslation();
  const { accent } = useTheme();
  const { book } = useBookPage().data;
  const description = cleanDescription(book.description);
  const [isExpanded, setIsExpanded] = useState(false);

  return (
    <View style={styles.section}>
      <BookSectionTitle hasDivider={false}>{t("book.aboutTitle")}</BookSectionTitle>
      <View style={styles.about}>
        {description ? (
          <ThemedText numberOfLines={isExpanded ? undefined : 4}>{description}</ThemedText>
        ) : (
          <ThemedText themeColor="textSecondary">{t("book.noDescription")}</ThemedText>
        )}
        <BookGenres genres={book.genres} />
        {isExpanded && (
          <>
            <BookTags tags={book.subjects} />
            <BookEditionDetails />
          </>
        )}
        <Pressable
          role="button"
          aria-expanded={isExpanded}
          onPress={() => setIsExpanded(!isExpanded)}
          style={styles.toggle}
        >
          <ThemedText type="smallBold" themeColor="accent">
            {t(isExpanded ? "book.showLess" : "book.showMore")}
          </ThemedText>
          <View aria-hidden style={isExpanded && styles.turned}>
            <ChevronDown size={18} color={accent} />
          </View>
        </Pressable>
      </View>
    </View>
  );
}

function BookGenres({ genres }: { genres: readonly GenreSlug[] }) {
  const { t } = useTranslation();
  const picked = pickBookGenres(genres);
  if (picked.length === 0) return null;
  return (
    <View style={styles.chips} role="group" aria-label={t("book.genresLabel")}>
      {picked.map((genre) => {
        const name = t(`discover.genres.${GENRE_KEYS[genre]}`);
        return (
          <LinkChip
            key={genre}
            label={name}
            spokenLabel={t("book.genreLink", { genre: name })}
            isStrong
            onPress={() => openPage({ pathname: "/genre/[genre]", params: { genre } })}
          />
        );
      })}
    </View>
  );
}

function BookTags({ tags }: { tags: readonly string[] }) {
  const { t } = useTranslation();
  const { border } = useTheme();
  const [isExpanded, setIsExpanded] = useState(false);

  if (tags.length === 0) return null;
  const moreCount = tags.length - SHOWN_TAGS;
  return (
    <>
      <BookSubheading>{t("book.subjectsTitle")}</BookSubheading>
      <View style={styles.chips} role="group" aria-label={t("book.tagsLabel")}>
        {tags.slice(0, isExpanded ? undefined : SHOWN_TAGS).map((tag) => (
          <LinkChip
            key={tag}
            label={tag}
            spokenLabel={t("book.tagLink", { tag })}
            onPress={() =>
              // The router would break characters outside the basic plane, and read "%25" as "%".
              openPage({ pathname: "/tag/[tag]", params: { tag: encodeURIComponent(tag) } })
            }
          />
        ))}
        {moreCount > 0 && (
          <Pressable
            role="button"
            aria-expanded={isExpanded}
            onPress={() => setIsExpanded(!isExpanded)}
            style={[styles.more, { borderColor: border }]}
          >
            <ThemedText type="small">
              {isExpanded ? t("book.fewerTags") : t("book.moreTags", { count: moreCount })}
            </ThemedText>
          </Pressable>
        )}
      </View>
    </>
  );
}

const styles = StyleSheet.create({
  section: { gap: Spacing.two },
  about: { gap: Spacing.three },
  chips: { flexDirection: "row", flexWrap: "wrap", gap: Spacing.two },
  more: {
    minHeight: 36,
    justifyContent: "center",
    paddingHorizontal: Spacing.three,
    borderRadius: 18,
    borderWidth: 1,
  },
  toggle: { minHeight: 44, flexDirection: "row", alignItems: "center", gap: Spacing.one },
  turned: { transform: [{ rotate: "180deg" }] },
});
