import { isRecord } from "@/backend/readers";

import type { WelcomeState } from "./welcomeState";

/** In the order in which the welcome offers them. */
export const READING_STYLES = ["solo", "friends", "club"] as const;
export type ReadingStyle = (typeof READING_STYLES)[number];

export interface WelcomeOutcome {
  destination: "clubs" | "people" | "books";
  turnsOffSocialActivity: boolean;
  dismissesCard: boolean;
}

export interface CurrentBook {
  workId: string;
  title: string;
}

/** What the card offers: finding others to read with, or a shared read of the current book. */
export type ReadTogetherCardModel = { kind: "find" } | { kind: "raft"; book: CurrentBook };

/** Where the welcome leads, and what it changes for somebody who only reads alone. */
export function getWelcomeOutcome(styles: readonly ReadingStyle[]): WelcomeOutcome {
  if (styles.includes("club")) return leadTo("clubs");
  if (styles.includes("friends")) return leadTo("people");
  return leadTo("books", styles.includes("solo"));
}

const leadTo = (destination: WelcomeOutcome["destination"], isAlone = false): WelcomeOutcome => ({
  destination,
  turnsOffSocialActivity: isAlone,
  dismissesCard: isAlone,
});

export function getReadTogetherCard(
  state: WelcomeState | null,
  currentBook: CurrentBook | null,
): ReadTogetherCardModel | null {
  if (!mayOfferCard(state)) return null;
  if (!state.hasFriends) return { kind: "find" };
  return currentBook && { kind: "raft", book: currentBook };
}

/** Whether the card depends on what the reader is reading now. */
export function needsCurrentBook(state: WelcomeState | null): boolean {
  return mayOfferCard(state) && state.hasFriends;
}

function mayOfferCard(state: WelcomeState | null): state is WelcomeState {
  return state !== null && state.welcomeSeen && !state.cardDismissed && !state.hasSharedRead;
}

/** Reads a card that was kept on this device. */
export function parseReadTogetherCard(stored: unknown): ReadTogetherCardModel | null {
  if (!isRecord(stored)) return null;
  if (stored.kind === "find") return { kind: "find" };
  if (stored.kind !== "raft" || !isRecord(stored.book)) return null;
  const { workId, title } = stored.book;
  if (typeof workId !== "string" || typeof title !== "string") return null;
  return { kind: "raft", book: { workId, title } };
}
