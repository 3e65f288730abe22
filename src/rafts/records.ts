import { avatarUrl } from "@/account/person";
import {
  isRecord,
  listOf,
  nonEmptyText,
  numberFrom,
  textOrNull,
  wholeCount,
} from "@/backend/readers";
import { parseSections, type ScheduleSection } from "@/meetings/schedule/sections";

/** The most people in a raft, with its host and those who are invited. */
export const SHARED_READ_MAX_MEMBERS = 8;
export const SHARED_READ_TITLE_MAX_LENGTH = 80;

type SharedReadRole = "host" | "member";

interface ClubName {
  /** Null once the reader has left the club, or it was closed. */
  id: string | null;
  name: string;
}

interface Inviter {
  username: string;
  displayName: string | null;
}

/** A raft or a club read as lists show it. A raft belongs to friends, a club read to a club. */
export interface SharedReadSummary {
  id: string;
  workId: string;
  /** The raft's name. */
  title: string | null;
  bookTitle: string;
  coverUrl: string | null;
  isInvitation: boolean;
  invitedBy: Inviter | null;
  /** Those who have joined. */
  memberCount: number;
  endedAt: string | null;
  conversationId: string | null;
  club: ClubName | null;
  hasJoined: boolean;
  /** The others in a raft. */
  readerNames: string[];
  unreadCount: number;
}

export interface SharedReadMember {
  userId: string;
  username: string;
  displayName: string | null;
  avatarUrl: string | null;
  role: SharedReadRole;
  /** Null while they are only invited. */
  joinedAt: string | null;
  /** How far they are by their own record of the book. */
  percent: number | null;
  /** Their place in this read. */
  position: number | null;
}

/** One raft or club read. Places are null for whoever hasn't joined. */
export interface SharedRead {
  id: string;
  workId: string;
  bookTitle: string;
  authors: string[];
  coverUrl: string | null;
  title: string | null;
  club: ClubName | null;
  endedAt: string | null;
  createdAt: string;
  conversationId: string | null;
  /** Null for a member of the club who doesn't read along. */
  myRole: SharedReadRole | null;
  myJoinedAt: string | null;
  myPosition: number | null;
  members: SharedReadMember[];
  /** How many more can be invited to a raft: old invitations without an answer take no place. */
  openSlots: number;
  invitedBy: Inviter | null;
  clubBookId: string | null;
  /** The club's schedule; a raft has none. */
  sections: ScheduleSection[];
}

interface ClubReadReader {
  userId: string;
  username: string;
  displayName: string | null;
  avatarUrl: string | null;
}

/** How a club reads its current book along. */
export interface ClubRead {
  id: string;
  clubBookId: string;
  workId: string;
  hasJoined: boolean;
  conversationId: string | null;
  readerCount: number;
  /** Of the club. */
  memberCount: number;
  /** The first ones. */
  readers: ClubReadReader[];
  myPosition: number | null;
  sections: ScheduleSection[];
}

export interface ClubFromRaftResult {
  clubId: string;
  /** How many readers were invited to it. */
  invited: number;
  /** Whether the raft's book is its current one. */
  hasBook: boolean;
}

export function parseSharedRead(value: unknown): SharedRead | null {
  if (!isRecord(value)) return null;
  const id = nonEmptyText(value.id);
  const workId = nonEmptyText(value.workId);
  const bookTitle = nonEmptyText(value.bookTitle);
  const createdAt = nonEmptyText(value.createdAt);
  const myRole = parseRole(value.myRole);
  const club = parseClubName(value.club);
  if (!id || !workId || !bookTitle || !createdAt || (!myRole && !club)) return null;

  return {
    id,
    workId,
    bookTitle,
    authors: listOf(value.authors, textOrNull),
    coverUrl: nonEmptyText(value.coverUrl),
    title: nonEmptyText(value.title),
    club,
    endedAt: nonEmptyText(value.endedAt),
    createdAt,
    conversationId: nonEmptyText(value.conversationId),
    myRole,
    myJoinedAt: nonEmptyText(value.myJoinedAt),
    myPosition: parsePlace(value.myPosition),
    members: listOf(value.members, parseMember),
    openSlots: wholeCount(value.openSlots) ?? 0,
    invitedBy: parseInviter(value.invitedBy),
    clubBookId: nonEmptyText(value.clubBookId),
    sections: parseSections(value.sections),
  };
}

export function parseClubRead(value: unknown): ClubRead | null {
  if (!isRecord(value)) return null;
  const id = nonEmptyText(value.id);
  const clubBookId = nonEmptyText(value.clubBookId);
  const workId = nonEmptyText(value.workId);
  if (!id || !clubBookId || !workId) return null;

  const hasJoined = value.hasJoined === true;
  const readers = listOf(value.readers, parseReader);
  return {
    id,
    clubBookId,
    workId,
    hasJoined,
    conversationId: nonEmptyText(value.conversationId),
    readerCount: Math.max(wholeCount(value.readerCount) ?? 0, readers.length),
    memberCount: wholeCount(value.memberCount) ?? 0,
    readers,
    myPosition: hasJoined ? parsePlace(value.myPosition) : null,
    sections: parseSections(value.sections),
  };
}

export function parseClubFromRaft(value: unknown): ClubFromRaftResult | null {
  const clubId = isRecord(value) ? nonEmptyText(value.clubId) : null;
  if (!isRecord(value) || !clubId) return null;
  return { clubId, invited: wholeCount(value.invited) ?? 0, hasBook: value.hasBook === true };
}

function parseRole(value: unknown): SharedReadRole | null {
  return value === "host" || value === "member" ? value : null;
}

function parsePlace(value: unknown): number | null {
  const place = numberFrom(value);
  return place !== null && place >= 0 && place <= 100 ? place : null;
}

function parseClubName(value: unknown): ClubName | null {
  if (!isRecord(value)) return null;
  const name = nonEmptyText(value.name);
  return name ? { id: nonEmptyText(value.id), name } : null;
}

function parseInviter(value: unknown): Inviter | null {
  const username = isRecord(value) ? nonEmptyText(value.username) : null;
  return isRecord(value) && username
    ? { username, displayName: nonEmptyText(value.displayName) }
    : null;
}

function parseReader(value: unknown): ClubReadReader | null {
  if (!isRecord(value)) return null;
  const userId = nonEmptyText(value.userId);
  const username = nonEmptyText(value.username);
  if (!userId || !username) return null;
  return {
    userId,
    username,
    displayName: nonEmptyText(value.displayName),
    avatarUrl: avatarUrl(nonEmptyText(value.avatarPath)),
  };
}

function parseMember(value: unknown): SharedReadMember | null {
  const reader = parseReader(value);
  const role = isRecord(value) ? parseRole(value.role) : null;
  if (!reader || !isRecord(value) || !role) return null;
  return {
    ...reader,
    role,
    joinedAt: nonEmptyText(value.joinedAt),
    percent: parsePlace(value.percent),
    position: parsePlace(value.position),
  };
}
