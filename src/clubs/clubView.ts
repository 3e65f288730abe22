import type { ClubPage } from "./clubPage";
import { type ClubBook, type ClubRole, isStaffRole } from "./clubs";
import type { ClubState } from "./useClub";

export type ClubTab = "overview" | "books" | "members";

/** Something that the page asks about before it does it. */
export interface ClubConfirmation {
  /** The question. */
  message: string;
  /** "Confirm", unless something else is said. */
  label?: string;
  action: () => Promise<unknown>;
  /** Afterwards the club is nothing for this reader any more, and its page closes. */
  shouldExit?: boolean;
  isDestructive?: boolean;
}

/** What of a club's page is open. It stays while the reader looks at another page. */
export interface ClubView {
  tab: ClubTab;
  /** The place for which staff choose a book, in a picker that takes the page's body. */
  picker: "current" | "upcoming" | null;
  isReporting: boolean;
  isManagingBooks: boolean;
  isStartingPoll: boolean;
  /** All books of Up next, or of Read together, stand on the books tab. */
  isUpNextExpanded: boolean;
  isReadTogetherExpanded: boolean;
  /** The book whose options are open. */
  optionsBook: ClubBook | null;
  /** Books whose reading schedule or questions staff have open. */
  scheduleBookId: string | null;
  questionsBookId: string | null;
  /** Ids of the books in Up next, in an order that is being saved. */
  pendingUpNextOrder: readonly string[] | null;
  confirmation: ClubConfirmation | null;
  /** A text in a dialog of its own, which the reader closes. */
  notice: string | null;
}

/** What each part of the page gets that members see. */
export interface ClubPartProps {
  clubId: string;
  /** Every change goes through its `run`, which then reads the page again. */
  club: ClubState;
  page: ClubPage;
  role: ClubRole;
  view: ClubView;
  /** Opens and closes parts of the page: `show({ picker: "current" })`. */
  show: (changes: Partial<ClubView>) => void;
}

export const START_VIEW: ClubView = {
  tab: "overview",
  picker: null,
  isReporting: false,
  isManagingBooks: false,
  isStartingPoll: false,
  isUpNextExpanded: false,
  isReadTogetherExpanded: false,
  optionsBook: null,
  scheduleBookId: null,
  questionsBookId: null,
  pendingUpNextOrder: null,
  confirmation: null,
  notice: null,
};

/**
 * What going back does first, before it leaves the page; null when nothing is left to close. Who has lost
 * a role no longer sees what they had open with it.
 */
export function getClubBackStep(view: ClubView, role: ClubRole | null): Partial<ClubView> | null {
  const isStaff = isStaffRole(role);
  if (isStaff && view.picker) return { picker: null };
  if (view.isReporting) return { isReporting: false };
  if (isStaff && view.isManagingBooks) return { isManagingBooks: false };
  if (isStaff && view.isStartingPoll) return { isStartingPoll: false };
  if (role && view.tab !== "overview") return { tab: "overview" };
  return null;
}
