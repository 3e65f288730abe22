import { useTranslation } from "react-i18next";
import { Pressable, StyleSheet, View } from "react-native";

import { joinParts } from "@/backend/text";
import { type Edition, EDITION_PAGE_SIZE, getEditions } from "@/catalog/editions";
import { toBookFormat } from "@/library/formats";
import { Button } from "@/ui/Button";
import { ErrorText } from "@/ui/ErrorText";
import { useAction } from "@/ui/hooks";
import { LoadingIndicator } from "@/ui/LoadingIndicator";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { useTheme } from "@/ui/useTheme";
import { useState } from "react";

import { BookSubheading } from "./BookSectionTitle";
import { useLanguageName } from "./useLanguageName";

interface BookEditionDetailsProps {
  workId: string;
  bookTitle: string;
  edition: Edition | null;
  ownedEditionIds: readonly string[];
  onChange: (edition: Edition) => void;
  onChangeCover?: () => void;
}

/** The edition that the page shows, and the way to another one. */
export function BookEditionDetails(props: BookEditionDetailsProps) {
  const { workId, bookTitle, edition, ownedEditionIds, onChange, onChangeCover } = props;
  const { t } = useTranslation();
  const [editions, setEditions] = useState<Edition[] | null>(null);
  const [hasMore, setHasMore] = useState(false);
  const load = useAction(async () => {
    const loaded = editions ?? [];
    const page = await getEditions(workId, loaded.length / EDITION_PAGE_SIZE);
    setEditions([...loaded, ...page]);
    setHasMore(page.length === EDITION_PAGE_SIZE);
  });

  return (
    <View style={styles.details}>
      <BookSubheading>{t("book.editionLabel")}</BookSubheading>
      {edition ? (
        <EditionFacts edition={edition} bookTitle={bookTitle} />
      ) : (
        <ThemedText type="small" themeColor="textSecondary">
          {t("book.editionUnknown")}
        </ThemedText>
      )}
      {editions ? (
        <View role="radiogroup" style={styles.editions}>
          {editions.map((option) => (
            <EditionOption
              key={option.id}
              edition={option}
              isShown={option.id === edition?.id}
              isOwned={ownedEditionIds.includes(option.id)}
              onPress={() => onChange(option)}
            />
          ))}
        </View>
      ) : (
        <View style={styles.links}>
          <TextLink
            label={t(edition ? "book.changeEdition" : "book.chooseEdition")}
            isBusy={load.isBusy}
            onPress={() => void load.run()}
          />
          {onChangeCover && (
            <TextLink label={t("book.coverChoice.change")} onPress={onChangeCover} />
          )}
        </View>
      )}
      {editions && hasMore && (
        <Button
          label={t("book.covers.loadMore")}
          variant="secondary"
          onPress={load.run}
          loading={load.isBusy}
        />
      )}
      <ErrorText message={load.error} />
    </View>
  );
}

/** What there is to say of an edition, in the order in which it is told. */
function useEditionTexts(edition: Edition) {
  const { t } = useTranslation();
  const format = toBookFormat(edition.format);
  return {
    // A year is a name, not an amount: it has no thousands.
    year: edition.publishedYear === null ? null : String(edition.publishedYear),
    format: format && t(`book.format.${format}`),
    language: useLanguageName(edition.language),
    isbn: edition.isbn13 ?? edition.isbn10,
  };
}

function EditionFacts({ edition, bookTitle }: { edition: Edition; bookTitle: string }) {
  const { t } = useTranslation();
  const { year, format, isbn } = useEditionTexts(edition);
  const comparable = (title: string) => title.trim().toLocaleLowerCase();
  const ownTitle =
    edition.title && comparable(edition.title) !== comparable(bookTitle) ? edition.title : null;

  const facts = [
    { label: t("book.publisherLabel"), value: edition.publisher },
    { label: t("book.yearLabel"), value: year },
    { label: t("book.formatLabel"), value: format },
    { label: t("book.isbnLabel"), value: isbn },
  ];
  return (
    <>
      {ownTitle && <ThemedText>{ownTitle}</ThemedText>}
      {edition.name && <ThemedText type="small">{edition.name}</ThemedText>}
      {facts.map(
        ({ label, value }) =>
          value && (
            <View key={label} style={styles.fact}>
              <ThemedText type="small" themeColor="textSecondary" style={styles.factLabel}>
                {label}
              </ThemedText>
              <ThemedText type="small" selectable style={styles.factValue}>
                {value}
              </ThemedText>
            </View>
          ),
      )}
    </>
  );
}

interface EditionOptionProps {
  edition: Edition;
  isShown: boolean;
  isOwned: boolean;
  onPress: () => void;
}

function EditionOption({ edition, isShown, isOwned, onPress }: EditionOptionProps) {
  const { t } = useTranslation();
  const { accent, border } = useTheme();
  const { year, format, language, isbn } = useEditionTexts(edition);
  const parts = [edition.title, edition.name, edition.publisher, year, format, language, isbn];
  const text = joinParts(...parts, isOwned && t("book.ownThisEdition"));
  return (
    <Pressable
      role="radio"
      aria-checked={isShown}
      onPress={onPress}
      style={({ pressed }) => [
        styles.edition,
        { borderColor: isShown ? accent : border },
        pressed && styles.pressed,
      ]}
    >
      <ThemedText type="small">{text || t("book.editionUnknown")}</ThemedText>
    </Pressable>
  );
}

function TextLink(props: { label: string; isBusy?: boolean; onPress: () => void }) {
  return (
    <Pressable
      role="button"
      aria-busy={props.isBusy}
      disabled={props.isBusy}
      onPress={props.onPress}
      style={({ pressed }) => [styles.link, pressed && styles.pressed]}
    >
      <ThemedText type="smallBold" themeColor="accent">
        {props.label}
      </ThemedText>
      {props.isBusy && <LoadingIndicator />}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  details: { gap: Spacing.two },
  fact: { flexDirection: "row", gap: Spacing.two },
  factLabel: { width: 132 },
  factValue: { flex: 1 },
  links: { flexDirection: "row", flexWrap: "wrap", columnGap: Spacing.four },
  link: { minHeight: 44, flexDirection: "row", alignItems: "center", gap: Spacing.two },
  editions: { gap: Spacing.two },
  edition: {
    minHeight: 48,
    justifyContent: "center",
    padding: Spacing.two + Spacing.one,
    borderWidth: 1,
    borderRadius: Spacing.two,
  },
  pressed: { opacity: 0.6 },
});
