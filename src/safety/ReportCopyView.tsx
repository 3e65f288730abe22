import type { ReactNode } from "react";
import { useTranslation } from "react-i18next";
import { StyleSheet } from "react-native";

import { formatMoment } from "@/ui/days";
import { useFormatLocale } from "@/ui/formatLocale";
import { useFormatStars } from "@/ui/StarRating";
import { ThemedText } from "@/ui/ThemedText";

import { CardQuote } from "./Card";
import { readReportCopy } from "./reportCopy";

/** The reported content as it was when the report was filed. */
export function ReportCopyView({ kind, snapshot }: { kind: string; snapshot: unknown }) {
  const { t } = useTranslation();
  const locale = useFormatLocale();
  const formatStars = useFormatStars();
  const copy = readReportCopy(kind, snapshot);

  switch (copy.kind) {
    case "none":
      return <Fact>{t("safety.admin.noCopy")}</Fact>;
    case "message":
      return (
        <CardQuote>
          <Fact>{copy.chat && t(`safety.admin.chats.${copy.chat}`)}</Fact>
          <Body>{copy.body ?? (copy.wasDeleted ? t("safety.admin.messageDeleted") : null)}</Body>
          <Fact>{copy.hasPhoto && t("safety.admin.messagePhoto")}</Fact>
        </CardQuote>
      );
    case "profile":
      return (
        <CardQuote>
          <Title>{copy.displayName ?? copy.username}</Title>
          <Fact>{copy.username && `@${copy.username}`}</Fact>
          <Body>{copy.bio ?? t("safety.admin.noBio")}</Body>
          <Fact>
            {copy.showcaseTitle && t("safety.admin.showcaseTitle", { title: copy.showcaseTitle })}
          </Fact>
        </CardQuote>
      );
    case "club":
      return (
        <CardQuote>
          <Title>{copy.name}</Title>
          <Body>{copy.description ?? t("safety.admin.noDescription")}</Body>
        </CardQuote>
      );
    case "review":
      return (
        <CardQuote>
          <Title>{copy.workTitle}</Title>
          <Fact>
            {copy.stars !== null && t("book.rating.outOfFive", { stars: formatStars(copy.stars) })}
          </Fact>
          <Fact>
            {copy.recommends !== null &&
              t(copy.recommends ? "profile.recommended" : "profile.notForThem")}
          </Fact>
          <Body>{copy.body ?? t("safety.admin.noReviewText")}</Body>
        </CardQuote>
      );
    case "club_event":
      return (
        <CardQuote>
          <Fact>{copy.clubName}</Fact>
          <Title>{copy.title}</Title>
          <Fact>{copy.startsAt && formatMoment(copy.startsAt, locale)}</Fact>
          <Body>{copy.place}</Body>
          <Body>{copy.link}</Body>
          <Body>{copy.description ?? t("safety.admin.noMeetingNotes")}</Body>
        </CardQuote>
      );
    case "shared_read":
      return (
        <CardQuote>
          <Fact>{copy.workTitle}</Fact>
          <Title>{copy.title}</Title>
        </CardQuote>
      );
    case "club_announcement":
      return (
        <CardQuote>
          <Fact>{copy.clubName}</Fact>
          <Body>{copy.body}</Body>
        </CardQuote>
      );
    case "review_reply":
      return (
        <CardQuote>
          <Fact>{copy.workTitle && t("safety.admin.replyOn", { title: copy.workTitle })}</Fact>
          <Body>{copy.body}</Body>
        </CardQuote>
      );
    case "discussion_question":
      return (
        <CardQuote>
          <Fact>
            {(copy.clubName ?? copy.workTitle) &&
              t("safety.admin.questionOn", {
                club: copy.clubName ?? "",
                title: copy.workTitle ?? "",
              })}
          </Fact>
          <Body>{copy.body}</Body>
        </CardQuote>
      );
    case "note":
      return (
        <CardQuote>
          <Fact>
            {copy.workTitle &&
              t(copy.isQuote ? "safety.admin.quoteOn" : "safety.admin.noteOn", {
                title: copy.workTitle,
              })}
          </Fact>
          <Fact>{copy.page ? t("library.notes.page", { page: copy.page }) : null}</Fact>
          {copy.quote && (
            <ThemedText type="small" style={styles.quote}>
              {t("library.notes.sharing.message.quote", { text: copy.quote })}
            </ThemedText>
          )}
          <Body>{copy.body}</Body>
        </CardQuote>
      );
    case "book_list":
      return (
        <CardQuote>
          <Title>{copy.name}</Title>
          <Fact>
            {copy.bookCount
              ? t("safety.admin.listBooks", {
                  count: copy.bookCount,
                  books: copy.firstBooks.join(", "),
                })
              : null}
          </Fact>
        </CardQuote>
      );
  }
}

// A line that has nothing to say takes no space.

function Title({ children }: { children: ReactNode }) {
  return children ? <ThemedText type="smallBold">{children}</ThemedText> : null;
}

function Fact({ children }: { children: ReactNode }) {
  if (!children) return null;
  return (
    <ThemedText type="small" themeColor="textSecondary">
      {children}
    </ThemedText>
  );
}

function Body({ children }: { children: ReactNode }) {
  if (!children) return null;
  return (
    <ThemedText type="small" selectable>
      {children}
    </ThemedText>
  );
}

const styles = StyleSheet.create({ quote: { fontStyle: "italic" } });
