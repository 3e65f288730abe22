import { createURL } from "expo-linking";

const CODE = /^[0-9a-f]{12}$/;

/** What a join link invites to, as its address names it: a club, or a friendship. */
type JoinKind = "code" | "friend";

export function cleanJoinCode(value: unknown): string | null {
  if (typeof value !== "string") return null;
  const code = value.trim().toLowerCase();
  return CODE.test(code) ? code : null;
}

/** What stands where a link in the text has its code; null without such a link. */
export function findCodeInLink(kind: JoinKind, text: string): string | null {
  return new RegExp(`[?&]${kind}=([^&#\\s]+)`, "i").exec(text)?.[1] ?? null;
}

/**
 * A link to the page that takes codes. Without a site the app links to itself: in a browser to its own
 * address, on a phone by its scheme.
 */
export function buildJoinLink(kind: JoinKind, code: string): string {
  const siteUrl = process.env.EXPO_PUBLIC_SITE_URL;
  const page = siteUrl
    ? `${siteUrl.replace(/\/+$/, "")}/join`
    : createURL("/join", { scheme: "quillmere" });
  return `${page}?${kind}=${encodeURIComponent(code)}`;
}

/** A link may be opened before its reader has signed in. Its code waits here, on no disk. */
export function createPendingCode() {
  let pending: string | null = null;
  return {
    remember(code: string): void {
      pending = code;
    },
    /** The waiting code, given out once. */
    take(): string | null {
      const code = pending;
      pending = null;
      return code;
    },
  };
}
