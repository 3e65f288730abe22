/** What the backend allows. A reply that goes beyond it is none of its own. */
export const CLUB_PICK_LIMITS = {
  curatedLists: 5,
  votedLists: 1,
  booksPerList: 10,
  overviewLists: 2,
  overviewBooks: 5,
  activeCandidates: 30,
  retainedCandidates: 50,
  activeNominations: 3,
  nominationsPerMinute: 5,
  nominationsPerDay: 10,
  mutationsPerMinute: 60,
  featuredUpvotes: 3,
} as const;
