import { createBus } from "@/backend/events";

// Who shows or schedules something of these reads it again when one of them tells of a change.

export const { subscribe: onClubInvitationsChanged, notify: notifyClubInvitationsChanged } =
  createBus();

export const { subscribe: onClubMeetingsChanged, notify: notifyClubMeetingsChanged } = createBus();

export const { subscribe: onClubPollsChanged, notify: notifyClubPollsChanged } = createBus();

/** The reader is out of a club, or it is gone. */
export const { subscribe: onClubLeft, notify: notifyClubLeft } = createBus();
