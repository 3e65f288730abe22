import type { BookList, ListBook } from "./bookLists";

export const BOOK_LIST_LIMIT = 20;
export const BOOK_LIST_BOOK_LIMIT = 100;
export const BOOK_LIST_NAME_MAX_LENGTH = 60;

/** The ways to sort a list once, shown through `library.lists.order.sorts`. */
export const LIST_SORTS = ["title", "author", "added", "stars"] as const;
export type ListSort = (typeof LIST_SORTS)[number];

/** Shown through the texts under `library.lists.nameProblems`. */
export type ListNameProblem = "empty" | "tooLong" | "taken";

/** What adding books to a list would do. */
export interface AddPlan {
  adds: number;
  already: number;
  wontFit: number;
}

/** The name as it is saved. */
export function normalizeListName(typedName: string): string {
  return typedName.trim();
}

/** What is known of a list that was just started, until it is read. */
export function startBookList(id: string, name: string): BookList {
  const startedAt = new Date().toISOString();
  return {
    id,
    name,
    bookCount: 0,
    coverUrls: [],
    workIds: [],
    createdAt: startedAt,
    updatedAt: startedAt,
    audience: "only_me",
    isTakenDown: false,
  };
}

/** `otherNames` are those of the reader's other lists. */
export function getListNameProblem(
  typedName: string,
  otherNames: readonly string[],
): ListNameProblem | null {
  const name = normalizeListName(typedName);
  if (name === "") return "empty";
  if (name.length > BOOK_LIST_NAME_MAX_LENGTH) return "tooLong";
  const lowerName = name.toLocaleLowerCase();
  return otherNames.some((other) => other.toLocaleLowerCase() === lowerName) ? "taken" : null;
}

export function planAdd(
  listedIds: readonly string[],
  idsToAdd: readonly string[],
  limit: number = BOOK_LIST_BOOK_LIMIT,
): AddPlan {
  const listed = new Set(listedIds);
  const chosen = [...new Set(idsToAdd)];
  const added = chosen.filter((id) => !listed.has(id)).length;
  const adds = Math.min(added, Math.max(limit - listedIds.length, 0));
  return { adds, already: chosen.length - added, wontFit: added - adds };
}

/** A new order for the list; books that are equal keep theirs. */
export function sortListOnce(
  books: readonly ListBook[],
  sort: ListSort,
  locale: string,
): ListBook[] {
  const { compare } = new Intl.Collator(locale, { sensitivity: "base", numeric: true });
  const comparisons: Record<ListSort, (one: ListBook, other: ListBook) => number> = {
    title: (one, other) => compare(one.title, other.title),
    author: (one, other) =>
      compareKnown(
        one.authors[0] || null,
        other.authors[0] || null,
        (author, otherAuthor) => compare(author, otherAuthor) || compare(one.title, other.title),
      ),
    added: (one, other) =>
      Number(one.addedAt < other.addedAt) - Number(one.addedAt > other.addedAt),
    stars: (one, other) =>
      compareKnown(one.stars, other.stars, (stars, otherStars) => otherStars - stars),
  };
  return [...books].sort(comparisons[sort]);
}

/** What is missing comes last. */
function compareKnown<Value>(
  one: Value | null,
  other: Value | null,
  compare: (one: Value, other: Value) => number,
): number {
  if (one === null || other === null) return Number(one === null) - Number(other === null);
  return compare(one, other);
}

/** The names of the lists that hold the work. */
export function listNamesFor(workId: string, lists: readonly BookList[]): string[] {
  return lists.filter((list) => list.workIds.includes(workId)).map((list) => list.name);
}
