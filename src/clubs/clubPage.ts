import { callRpc } from "@/backend/calls";
import { isRecord, toCount } from "@/backend/readers";

import {
  type Club,
  type ClubBook,
  type ClubListing,
  type ClubMember,
  type ClubPreviewBook,
  type ClubRole,
  getClub,
  getClubBooks,
  getClubListing,
  getClubMembers,
  getClubPreview,
  isStaffRole,
} from "./clubs";
import { type ClubInvite, getClubInvites } from "./membership";

/** A club as far as the reader may see it. */
export interface ClubPage {
  /** Nonmembers get the listing here too; it doesn't tell whether the club is listed. */
  club: Club | ClubListing;
  listing: ClubListing;
  books: ClubBook[];
  members: ClubMember[];
  role: ClubRole | null;
  /** For staff only. */
  invites: ClubInvite[];
  /** For nonmembers, where the club lets them see its reading. */
  preview: ClubPreviewBook[];
}

/**
 * Null when the club is gone, or hidden from the reader. `tellRole` gets the reader's role before the rest
 * is there.
 */
export async function getClubPage(
  clubId: string,
  tellRole?: (role: ClubRole | null) => void,
): Promise<ClubPage | null> {
  const listing = await getClubListing(clubId);
  const role = listing?.is_member ? listing.my_role : null;
  tellRole?.(role);
  if (!listing) return null;
  if (!role) {
    const preview = listing.has_public_preview ? await getClubPreview(clubId) : [];
    return { club: listing, listing, books: [], members: [], role, invites: [], preview };
  }

  const [club, books, members, invites] = await Promise.all([
    getClub(clubId),
    getClubBooks(clubId),
    getClubMembers(clubId),
    isStaffRole(role) ? getClubInvites(clubId) : [],
  ]);
  return club && { club, listing, books, members, role, invites, preview: [] };
}

/** What a club has done so far. */
export interface ClubHistory {
  since: string;
  booksFinished: number;
  pages: number;
  meetingsHeld: number;
  typicalAttendance: number | null;
}

export async function getClubHistory(clubId: string): Promise<ClubHistory | null> {
  return parseClubHistory(await callRpc("get_club_history", { p_club_id: clubId }));
}

export function parseClubHistory(reply: unknown): ClubHistory | null {
  if (!isRecord(reply) || typeof reply.since !== "string") return null;
  if (Number.isNaN(Date.parse(reply.since))) return null;
  return {
    since: reply.since,
    booksFinished: toCount(reply.booksFinished),
    pages: toCount(reply.pages),
    meetingsHeld: toCount(reply.meetingsHeld),
    typicalAttendance: toCount(reply.typicalAttendance) || null,
  };
}

export function hasClubHistory(history: ClubHistory | null): history is ClubHistory {
  return history !== null && (history.booksFinished > 0 || history.meetingsHeld > 0);
}

const SHOWN_REQUEST_STATES = ["pending", "rejected", "cancelled"] as const;
export type ShownRequestStatus = (typeof SHOWN_REQUEST_STATES)[number];

export function getVisibleRequestStatus(status: string | null): ShownRequestStatus | null {
  return SHOWN_REQUEST_STATES.find((shown) => shown === status) ?? null;
}

export function canReportClub(role: ClubRole | null, hasReported: boolean): boolean {
  return role !== "owner" && !hasReported;
}
