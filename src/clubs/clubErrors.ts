import type { ErrorTexts } from "@/backend/errors";

/** What the backend's refusals about clubs mean to a reader. */
export const CLUB_MESSAGE_KEYS = {
  "Please wait before requesting again": "clubs.membership.retryLater",
  "Too many pending club requests": "clubs.membership.tooManyPending",
  "Already a member": "clubs.membership.alreadyMember",
  "No pending request": "clubs.settings.requestUnavailable",
  "This private club is unavailable": "clubs.unavailable",
  "This public club is unavailable": "clubs.unavailable",
  "Club unavailable": "clubs.unavailable",
  "Club staff only": "clubs.unavailable",
  "Give the club a name of 3 to 60 characters.": "clubs.nameInvalid",
  "This invite is invalid or has expired": "clubs.inviteInvalid",
  "That book is already the current book or in Up next.": "clubs.bookAlreadyListed",
} satisfies ErrorTexts;

/** The same, with one text for every other failure. */
export function clubErrors(otherwise: NonNullable<ErrorTexts["otherwise"]>): ErrorTexts {
  return { ...CLUB_MESSAGE_KEYS, otherwise };
}
