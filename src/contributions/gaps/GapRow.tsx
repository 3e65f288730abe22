/*
 * Draws the two kinds of card in the admins' list of catalog gaps. GapRow and TurnedDownRow each
 * put their own facts on top and end in CatalogNow, which tells what the catalog holds for the
 * ISBN and offers the links. The rows build the Open Library path and hand it to onOpenLink, while
 * a book in this catalog is opened directly. Values from the backend are matched against fixed
 * lists before they become part of a translation key.
 */
import { StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { openBookPage } from "@/navigation/navigation";
import { Button } from "@/ui/Button";
import { ButtonRow } from "@/ui/ButtonRow";
import { Card } from "@/ui/Card";
import { formatDate } from "@/ui/days";
import { useCounted, useFormatLocale } from "@/ui/formatLocale";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";

import type { CatalogBookRef, CatalogGap, RejectedMatch } from "./catalogGaps";

/**
 * The results that have a text of their own under catalogGaps.crawl. The literal types let the key
 * built from them be checked.
 */
const RESULTS = [
  "not_found",
  "in_open_library",
  "source_error",
  "in_catalog",
  "upgraded",
  "created",
] as const;
/**
 * Sources with a translated name; CatalogNow shows a source outside this list as it came.
 */
const SOURCES = ["isbndb", "library_catalog", "open_library", "user"] as const;

interface GapRowProps {
  gap: CatalogGap;
  /** Given a path of Open Library's pages. */
  onOpenLink: (path: string) => void;
}

/** An ISBN that Open Library didn't have. */
export function GapRow({ gap, onOpenLink }: GapRowProps) {
  const { t } = useTranslation();
  const locale = useFormatLocale();
  const counted = useCounted();
  // Null and results that aren't in the list both become "unchecked", so the key below always ends
  // in a name known here.
  const result = RESULTS.find((known) => known === gap.lastResult) ?? "unchecked";
  // The two optional facts are independent: a gap can have been turned down, filled, both or
  // neither. The link searches by ISBN, as /isbn/9780141439587, since there is no Open Library
  // edition to point to.
  return (
    <Card>
      <Isbn>{gap.isbn13}</Isbn>
      <Fact>
        {t("catalogGaps.lookedUp", {
          ...counted(gap.lookupCount),
          date: formatDate(gap.lastSeenAt, locale),
        })}
      </Fact>
      <Fact>{t(`catalogGaps.crawl.${result}`)}</Fact>
      {gap.wasTurnedDown && <Fact>{t("catalogGaps.wasTurnedDown")}</Fact>}
      {gap.resolvedAt && (
        <Fact>{t("catalogGaps.filledOn", { date: formatDate(gap.resolvedAt, locale) })}</Fact>
      )}
      <CatalogNow
        book={gap.book}
        linkLabel={t("catalogGaps.lookUp")}
        onOpenLink={() => onOpenLink(`/isbn/${encodeURIComponent(gap.isbn13)}`)}
      />
    </Card>
  );
}

interface TurnedDownRowProps {
  match: RejectedMatch;
  onOpenLink: (path: string) => void;
}

/** What Open Library has for an ISBN, and readers said was wrong. */
export function TurnedDownRow({ match, onOpenLink }: TurnedDownRowProps) {
  const { t } = useTranslation();
  const locale = useFormatLocale();
  const counted = useCounted();
  // Here an edition is known, so the link goes to its own record under /books/ and not to a search
  // by ISBN. The reason goes into the key unchecked, because toRejectedMatch lets only two values
  // through.
  return (
    <Card>
      <Isbn>{match.isbn13}</Isbn>
      <Fact>{t(`catalogGaps.reasons.${match.reason}`)}</Fact>
      <Fact>
        {t("catalogGaps.turnedDownCount", {
          ...counted(match.rejectCount),
          date: formatDate(match.lastRejectedAt, locale),
        })}
      </Fact>
      <CatalogNow
        book={match.book}
        linkLabel={t("catalogGaps.openRecord")}
        onOpenLink={() => onOpenLink(`/books/${encodeURIComponent(match.openLibraryEditionId)}`)}
      />
    </Card>
  );
}

interface CatalogNowProps {
  book: CatalogBookRef | null;
  linkLabel: string;
  onOpenLink: () => void;
}

/** What this catalog holds for the ISBN by now, and the ways to it and to Open Library. */
function CatalogNow({ book, linkLabel, onOpenLink }: CatalogNowProps) {
  const { t } = useTranslation();
  // Without a book this compares with undefined and finds nothing, which does no harm as source is
  // read only when there is a book.
  const source = SOURCES.find((known) => known === book?.source);
  // Only the status "verified" reads as reviewed; an empty or unknown one reads as not reviewed.
  // The button to the book needs its workId and so appears only with a book, while the Open
  // Library link is there in both cases.
  return (
    <>
      <ThemedText type="small">
        {book
          ? t("catalogGaps.inCatalog", {
              title: book.title,
              source: source ? t(`catalogGaps.sources.${source}`) : book.source,
              reviewed: t(`catalogGaps.${book.status === "verified" ? "reviewed" : "notReviewed"}`),
            })
          : t("catalogGaps.notInCatalog")}
      </ThemedText>
      {book && (
        <ButtonRow>
          <Button
            label={t("catalogGaps.openBook")}
            variant="secondary"
            size="small"
            onPress={() => openBookPage(book.workId)}
          />
        </ButtonRow>
      )}
      <View style={styles.link}>
        <Button label={linkLabel} variant="ghost" size="small" onPress={onOpenLink} />
      </View>
    </>
  );
}

/**
 * Selectable, so that an admin can copy the number.
 */
function Isbn({ children }: { children: string }) {
  return (
    <ThemedText type="smallBold" selectable>
      {children}
    </ThemedText>
  );
}

/**
 * Takes a single string: text beside an expression would arrive as an array and fail the type
 * check, so callers pass one finished translation.
 */
function Fact({ children }: { children: string }) {
  return (
    <ThemedText type="small" themeColor="textSecondary">
      {children}
    </ThemedText>
  );
}

const styles = StyleSheet.create({
  // Its text begins where the others do.
  link: { alignSelf: "flex-start", marginLeft: -Spacing.three },
});
