/** What the backend hands over page by page, and where it stands in the full export. */
export const DOCUMENT_KEYS = {
  profile: "profile",
  books: "books",
  library: "library",
  reads: "reads",
  progress: "progress",
  sessions: "sessions",
  reviews: "reviews",
  replies: "reviewReplies",
  notes: "notes",
  copies: "copies",
  saved: "saved",
  favorites: "favorites",
  showcase: "showcase",
  goals: "goals",
  imported_ratings: "importedRatings",
  answers: "oldAnswers",
  memberships: "memberships",
  lists: "lists",
} as const;

export type ExportArea = keyof typeof DOCUMENT_KEYS;

export const EXPORT_AREAS = Object.keys(DOCUMENT_KEYS) as ExportArea[];

/** Those of which the spreadsheet is made. */
export const GOODREADS_AREAS = [
  "books",
  "library",
  "reads",
  "reviews",
  "notes",
  "copies",
  "saved",
  "favorites",
  "imported_ratings",
  "lists",
] as const satisfies ExportArea[];

/** The rows of each area as they came. An area that is missing has none. */
export type GatheredExport = Partial<Record<ExportArea, unknown[]>>;
