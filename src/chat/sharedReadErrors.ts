/** What the backend refuses around shared reads and in their chats. */
export const SHARED_READ_ERRORS = {
  shared_read_friends_only: "sharedReads.errors.friendsOnly",
  shared_read_needs_friends: "sharedReads.errors.needsFriends",
  shared_read_full: "sharedReads.errors.full",
  shared_read_unavailable: "sharedReads.errors.unavailable",
  shared_read_title_too_long: "sharedReads.errors.titleTooLong",
  shared_read_rate_limited: "sharedReads.errors.rateLimited",
  shared_read_host_only: "sharedReads.errors.hostOnly",
  shared_read_no_invitation: "sharedReads.errors.noInvitation",
  shared_read_ended: "sharedReads.errors.ended",
  shared_read_blocked: "sharedReads.errors.blocked",
  shared_read_not_member: "sharedReads.errors.notMember",
  shared_read_bad_position: "sharedReads.errors.badPosition",
  shared_read_ahead: "sharedReads.errors.ahead",
  shared_read_club_members_only: "sharedReads.errors.clubMembersOnly",
  question_unavailable: "readingSchedule.questions.errors.unavailable",
  club_name_invalid: "sharedReads.toClub.errors.name",
} as const;
