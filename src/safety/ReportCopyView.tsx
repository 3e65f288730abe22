import type { ReactNode } from "react";
import { StyleSheet } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { formatMoment } from "@/ui/days";
import { useFormatLocale } from "@/ui/formatLocale";
import { useFormatStars } from "@/ui/StarRating";
import { ThemedText } from "@/ui/ThemedText";

import { CardQuote } from "./CardQuote";
import { readReportCopy, type ReportCopy } from "./reportCopy";

/** The reported content as it was when the report was filed. */
export function ReportCopyView({ kind, snapshot }: { kind: string; snapshot: unknown }) {
  const { t } = useTranslation();
  const copy = readReportCopy(kind, snapshot);
  if (copy.kind === "none") return <Fact>{t("safety.admin.noCopy")}</Fact>;
  return (
    <CardQuote>
      <CopyLines copy={copy} />
    </CardQuote>
  );
}

function CopyLines({ copy }: { copy: Exclude<ReportCopy, { kind: "none" }> }) {
  const { t } = useTranslation();
  const locale = useFormatLocale();
  const formatStars = useFormatStars();

  switch (copy.kind) {
    case "message":
      return (
        <>
          <Fact>{copy.chat && t(`safety.admin.chats.${copy.chat}`)}</Fact>
          <Body>{copy.body ?? (copy.wasDeleted ? t("safety.admin.messageDeleted") : null)}</Body>
          <Fact>{copy.hasPhoto && t("safety.admin.messagePhoto")}</Fact>
        </>
      );
    case "profile":
      return (
        <>
          <Title>{copy.displayName ?? copy.username}</Title>
          <Fact>{copy.username && `@${copy.username}`}</Fact>
          <Body>{copy.bio ?? t("safety.admin.noBio")}</Body>
          <Fact>
            {copy.showcaseTitle && t("safety.admin.showcaseTitle", { title: copy.showcaseTitle })}
          </Fact>
        </>
      );
    case "club":
      return (
        <>
          <Title>{copy.name}</Title>
          <Body>{copy.description ?? t("safety.admin.noDescription")}</Body>
        </>
      );
    case "review":
      return (
        <>
          <Title>{copy.workTitle}</Title>
          <Fact>
            {copy.stars !== null && t("book.rating.outOfFive", { stars: formatStars(copy.stars) })}
          </Fact>
          <Fact>
            {copy.recommends !== null &&
              t(copy.recommends ? "profile.recommended" : "profile.notForThem")}
          </Fact>
          <Body>{copy.body ?? t("safety.admin.noReviewText")}</Body>
        </>
      );
    case "club_event":
      return (
        <>
          <Fact>{copy.clubName}</Fact>
          <Title>{copy.title}</Title>
          <Fact>{copy.startsAt && formatMoment(copy.startsAt, locale)}</Fact>
          <Body>{copy.place}</Body>
          <Body>{copy.link}</Body>
          <Body>{copy.description ?? t("safety.admin.noMeetingNotes")}</Body>
        </>
      );
    case "shared_read":
      return (
        <>
          <Fact>{copy.workTitle}</Fact>
          <Title>{copy.title}</Title>
        </>
      );
    case "club_announcement":
      return (
        <>
          <Fact>{copy.clubName}</Fact>
          <Body>{copy.body}</Body>
        </>
      );
    case "review_reply":
      return (
        <>
          <Fact>{copy.workTitle && t("safety.admin.replyOn", { title: copy.workTitle })}</Fact>
          <Body>{copy.body}</Body>
        </>
      );
    case "discussion_question":
      return (
        <>
          <Fact>
            {(copy.clubName ?? copy.workTitle) &&
              t("safety.admin.questionOn", {
                club: copy.clubName ?? "",
                title: copy.workTitle ?? "",
              })}
          </Fact>
          <Body>{copy.body}</Body>
        </>
      );
    case "note":
      return (
        <>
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
        </>
      );
    case "book_list":
      return (
        <>
          <Title>{copy.name}</Title>
          <Fact>
            {copy.bookCount
              ? t("safety.admin.listBooks", {
                  count: copy.bookCount,
                  books: copy.firstBooks.join(", "),
                })
              : null}
          </Fact>
        </>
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
