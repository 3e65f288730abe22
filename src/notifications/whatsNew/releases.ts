import type texts from "@/backend/texts/whatsNew.json";

import type { WelcomeState } from "../firstRun/welcomeState";

export type NewsDestination = "export" | "settings" | "friends" | "discover";

export interface NewsItem {
  key: keyof typeof texts.items;
  destination?: NewsDestination;
}

export interface WhatsNewRelease {
  /** Rises with each release. */
  id: number;
  groups: readonly { key: keyof typeof texts.groups; items: readonly NewsItem[] }[];
}

/** What each update brought, the oldest first. The texts stand in the text table under these keys. */
export const WHATS_NEW: readonly WhatsNewRelease[] = [
  {
    id: 1,
    groups: [
      {
        key: "booksTab",
        items: [
          { key: "booksTabViews" },
          { key: "ownLists" },
          { key: "favorites" },
          { key: "profileSections" },
        ],
      },
      {
        key: "notes",
        items: [{ key: "shareNotes" }, { key: "notesPage" }, { key: "lookUpWords" }],
      },
      { key: "clubs", items: [{ key: "polls" }, { key: "schedules" }] },
      {
        key: "books",
        items: [{ key: "export", destination: "export" }, { key: "stars" }, { key: "goals" }],
      },
      {
        key: "people",
        items: [
          { key: "friendLinks", destination: "friends" },
          { key: "discoverFilters", destination: "discover" },
          { key: "corrections" },
        ],
      },
      {
        key: "missed",
        items: [
          { key: "readingTimer" },
          { key: "readingStats" },
          { key: "reviewReplies" },
          { key: "clubTools" },
          { key: "listPrivacy" },
        ],
      },
    ],
  },
  {
    id: 2,
    groups: [
      {
        key: "easierReading",
        items: [{ key: "textSize", destination: "settings" }, { key: "badgeCounts" }],
      },
      {
        key: "aroundTheApp",
        items: [
          { key: "discoverSave", destination: "discover" },
          { key: "readingCardFirst" },
          { key: "whoseChat" },
          { key: "readingOnProfiles" },
          { key: "clubBookSearch" },
          { key: "chatStorage" },
        ],
      },
    ],
  },
];

export function getLatestRelease(): WhatsNewRelease | null {
  return WHATS_NEW.at(-1) ?? null;
}

export function getReleasesNewestFirst(): WhatsNewRelease[] {
  return [...WHATS_NEW].reverse();
}

/** The name under which a release counts as seen. */
export function whatsNewTip(releaseId: number): string {
  return `whats_new_${releaseId}`;
}

/** Whoever has yet to be welcomed hears of nothing new: to them everything is. */
export function shouldShowWhatsNew(
  state: WelcomeState | null,
  release = getLatestRelease(),
): boolean {
  return state?.welcomeSeen === true && isUnseen(state, release);
}

/** What is seen together with the welcome, so that the news doesn't follow it. */
export function getWhatsNewTipsForWelcome(
  state: WelcomeState | null,
  release = getLatestRelease(),
): string[] {
  return release && isUnseen(state, release) ? [whatsNewTip(release.id)] : [];
}

function isUnseen(state: WelcomeState | null, release: WhatsNewRelease | null): boolean {
  const seen = state?.whatsNewSeen ?? null;
  return seen !== null && release !== null && seen < release.id;
}
