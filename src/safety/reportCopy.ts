import { isRecord, listOf } from "@/backend/readers";

/** The saved copy of what was reported. Any JSON may stand there: what doesn't fit reads as absent. */
export type ReportCopy =
  | {
      kind: "message";
      body: string | null;
      hasPhoto: boolean;
      chat: "direct" | "group" | "club" | null;
      wasDeleted: boolean;
    }
  | {
      kind: "profile";
      username: string | null;
      displayName: string | null;
      bio: string | null;
      showcaseTitle: string | null;
    }
  | { kind: "club"; name: string | null; description: string | null }
  | {
      kind: "review";
      workTitle: string | null;
      stars: number | null;
      recommends: boolean | null;
      body: string | null;
    }
  | {
      kind: "club_event";
      title: string | null;
      description: string | null;
      place: string | null;
      link: string | null;
      startsAt: string | null;
      clubName: string | null;
    }
  | { kind: "shared_read"; title: string | null; workTitle: string | null }
  | { kind: "club_announcement"; body: string | null; clubName: string | null }
  | { kind: "review_reply"; body: string | null; workTitle: string | null }
  | {
      kind: "discussion_question";
      body: string | null;
      clubName: string | null;
      workTitle: string | null;
    }
  | {
      kind: "note";
      isQuote: boolean;
      quote: string | null;
      body: string | null;
      page: number | null;
      workTitle: string | null;
    }
  | { kind: "book_list"; name: string | null; bookCount: number | null; firstBooks: string[] }
  | { kind: "none" };

export function readReportCopy(kind: string, snapshot: unknown): ReportCopy {
  if (!isRecord(snapshot)) return { kind: "none" };
  const text = (key: string) => toText(snapshot[key]);
  const number = (key: string) => {
    const value = snapshot[key];
    return typeof value === "number" ? value : null;
  };

  switch (kind) {
    case "message": {
      const chat = snapshot.conversationKind;
      return {
        kind,
        body: text("body"),
        hasPhoto: text("imagePath") !== null,
        chat: chat === "direct" || chat === "group" || chat === "club" ? chat : null,
        wasDeleted: text("deletedAt") !== null,
      };
    }
    case "profile":
      return {
        kind,
        username: text("username"),
        displayName: text("displayName"),
        bio: text("bio"),
        showcaseTitle: text("showcaseTitle"),
      };
    case "club":
      return { kind, name: text("name"), description: text("description") };
    case "review": {
      const { recommends } = snapshot;
      return {
        kind,
        workTitle: text("workTitle"),
        stars: number("stars"),
        recommends: typeof recommends === "boolean" ? recommends : null,
        body: text("body"),
      };
    }
    case "club_event":
      return {
        kind,
        title: text("title"),
        description: text("description"),
        place: text("locationText"),
        link: text("meetingUrl"),
        startsAt: text("startsAt"),
        clubName: text("clubName"),
      };
    case "shared_read":
      return { kind, title: text("title"), workTitle: text("workTitle") };
    case "club_announcement":
      return { kind, body: text("body"), clubName: text("clubName") };
    case "review_reply":
      return { kind, body: text("body"), workTitle: text("workTitle") };
    case "discussion_question":
      return {
        kind,
        body: text("body"),
        clubName: text("clubName"),
        workTitle: text("workTitle"),
      };
    case "note":
      return {
        kind,
        isQuote: snapshot.noteKind === "quote",
        quote: text("quote"),
        body: text("body"),
        page: number("page"),
        workTitle: text("workTitle"),
      };
    case "book_list":
      return {
        kind,
        name: text("name"),
        bookCount: number("bookCount"),
        firstBooks: listOf(snapshot.firstBooks, toText),
      };
    default:
      return { kind: "none" };
  }
}

/** A text with something in it, exactly as stored. */
function toText(value: unknown): string | null {
  return typeof value === "string" && value.trim() !== "" ? value : null;
}
