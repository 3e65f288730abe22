import { useEffect, useState } from "react";

import { useUnreadSummary } from "@/chat/inbox/useUnreadSummary";
import { onClubInvitationsChanged, onClubMeetingsChanged } from "@/clubs/changes";
import { getMyClubInvitations } from "@/clubs/membership";
import { getUnansweredMeetingCount } from "@/meetings/meetings";
import { getFriendRequests, onFriendRequestsChanged } from "@/people/relationships";
import { isSame } from "@/ui/isSame";

import { type BadgeCounter, useBadgeCount } from "./useBadgeCount";
import { useMyAvatar } from "./useMyAvatar";

/** What the tab bar tells: how many things wait behind a tab, and who is signed in. */
export interface TabNews {
  clubs: number;
  messages: number;
  profile: number;
  /** The reader's, once they are known. */
  name: string | null;
  photoUrl: string | null;
}

export const NO_NEWS: TabNews = { clubs: 0, messages: 0, profile: 0, name: null, photoUrl: null };

/** What a page asks for goes first: badges and the reader's photo can wait. */
export const HEAD_START_MS = 1000;

const clubInvitations: BadgeCounter = {
  read: async () => (await getMyClubInvitations()).length,
  everyMs: 30_000,
  changes: [onClubInvitationsChanged],
};

const unansweredMeetings: BadgeCounter = {
  read: getUnansweredMeetingCount,
  everyMs: 60_000,
  changes: [onClubInvitationsChanged, onClubMeetingsChanged],
};

const friendRequests: BadgeCounter = {
  read: async () => (await getFriendRequests()).length,
  everyMs: 30_000,
  changes: [onFriendRequestsChanged],
};

interface TabWatcherProps {
  userId: string | null;
  onNews: (change: (last: TabNews) => TabNews) => void;
}

/** Stands apart from the tabs: each time that they are drawn, all their pages are. */
export function TabWatcher({ userId, onNews }: TabWatcherProps) {
  const [isPageAhead, setIsPageAhead] = useState(false);
  useEffect(() => {
    const timer = setTimeout(() => setIsPageAhead(true), HEAD_START_MS);
    return () => clearTimeout(timer);
  }, []);

  const readerId = isPageAhead ? userId : null;
  const { name = null, url: photoUrl = null } = useMyAvatar(readerId) ?? {};
  const invitations = useBadgeCount(clubInvitations, readerId);
  const clubs = invitations + useBadgeCount(unansweredMeetings, readerId);
  const { unreadChats, requests } = useUnreadSummary(readerId);
  const messages = unreadChats + requests;
  const profile = useBadgeCount(friendRequests, readerId);

  useEffect(() => {
    const news: TabNews = { clubs, messages, profile, name, photoUrl };
    onNews((last) => (isSame(last, news) ? last : news));
  }, [onNews, clubs, messages, profile, name, photoUrl]);

  return null;
}
