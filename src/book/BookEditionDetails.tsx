import { useState } from "react";
import { StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { EditionOption } from "@/catalog/EditionOption";
import type { Edition } from "@/catalog/editions";
import { useEditions } from "@/catalog/useEditions";
import { useEditionTexts } from "@/catalog/useEditionTexts";
import { BookSubheading } from "@/library/BookSectionTitle";
import { Button } from "@/ui/Button";
import { ErrorText } from "@/ui/ErrorText";
import { LoadingOrError } from "@/ui/LoadingOrError";
import { TextLink } from "@/ui/TextLink";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";

import { useBookPage } from "./bookPage";

/** The edition that the page shows, and the way to another one. */
export function BookEditionDetails() {
  const { t } = useTranslation();
  const { title, edition, setOpenSheet } = useBookPage();
  const [isChoosing, setIsChoosing] = useState(false);

  return (
    <View style={styles.details}>
      <BookSubheading>{t("book.editionLabel")}</BookSubheading>
      {edition ? (
        <EditionFacts edition={edition} bookTitle={title} />
      ) : (
        <ThemedText type="small" themeColor="textSecondary">
          {t("book.editionUnknown")}
        </ThemedText>
      )}
      {isChoosing ? (
        <EditionChoice />
      ) : (
        <View style={styles.links}>
          <TextLink
            label={t(edition ? "book.changeEdition" : "book.chooseEdition")}
            onPress={() => setIsChoosing(true)}
          />
          <TextLink label={t("book.coverChoice.change")} onPress={() => setOpenSheet("cover")} />
        </View>
      )}
    </View>
  );
}

function EditionChoice() {
  const { t } = useTranslation();
  const { workId, data, edition, pickEdition } = useBookPage();
  const editions = useEditions(workId);

  if (!editions.items) {
    return <LoadingOrError error={editions.error} onRetry={() => void editions.reload()} />;
  }
  return (
    <>
      <View role="radiogroup" aria-label={t("book.chooseEdition")} style={styles.editions}>
        {editions.items.map((option) => (
          <EditionOption
            key={option.id}
            edition={option}
            isSelected={option.id === edition?.id}
            remark={
              data.copies.some((copy) => copy.editionId === option.id) && t("book.ownThisEdition")
            }
            onPress={() => pickEdition(option)}
          />
        ))}
      </View>
      {editions.hasMore && (
        <Button
          label={t("book.covers.loadMore")}
          variant="secondary"
          onPress={() => void editions.loadMore()}
          loading={editions.isLoadingMore}
        />
      )}
      <ErrorText message={editions.moreError} />
    </>
  );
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

const styles = StyleSheet.create({
  details: { gap: Spacing.two },
  fact: { flexDirection: "row", gap: Spacing.two },
  factLabel: { width: 132 },
  factValue: { flex: 1, minWidth: 0 },
  links: {
    flexDirection: "row",
    flexWrap: "wrap",
    columnGap: Spacing.four,
    rowGap: Spacing.two,
    paddingVertical: Spacing.one,
  },
  editions: { gap: Spacing.two },
});
