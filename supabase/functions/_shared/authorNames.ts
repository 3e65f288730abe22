// The app's scanner has this rule too: the book that a reader confirms keeps its author's name.

const NAME_PARTS = /[[\]()（）;；]/;
const MAX_LENGTH = 200;

/** What follows a last name, or a company's, without being one. */
export const AFTER_NAMES = new Set(["jr", "sr", "ii", "iii", "iv", "phd", "md", "inc", "ltd"]);

interface NameVariant {
  name: string;
  isReordered: boolean;
  votes: number;
}

/**
 * Open Library lists some authors under a name in their own script. They get the Latin one that most
 * of their record agrees on; a record without any keeps the name it has.
 */
export function pickAuthorName(author: Record<string, unknown>): string {
  const ownName = tidy(author.name);
  if (isLatinScript(ownName)) return ownName;

  const otherNames: unknown[] = Array.isArray(author.alternate_names) ? author.alternate_names : [];
  // A Latin name written inside the main name counts twice.
  const variants = [
    ...ownName.split(NAME_PARTS).flatMap((part) => toVariant(part, 2)),
    ...toVariant(author.personal_name, 1),
    ...otherNames.flatMap((name) => toVariant(name, 1)),
  ];
  const votes = new Map<string, number>();
  for (const variant of variants) {
    votes.set(keyOf(variant), (votes.get(keyOf(variant)) ?? 0) + variant.votes);
  }
  const most = Math.max(...votes.values());
  const chosenKey = Array.from(votes.keys()).find((key) => votes.get(key) === most);
  const chosen = variants.filter((variant) => keyOf(variant) === chosenKey);
  const plain = chosen.filter((variant) => !hasCapitalsWord(variant.name));
  const best = plain.find((variant) => !variant.isReordered) ?? plain[0] ?? chosen[0];
  if (!best) return ownName;

  const name = hasCapitalsWord(best.name)
    ? best.name.split(" ").map(lowerCapitals).join(" ")
    : best.name;
  // The point after an initial stays.
  return name.replace(/(\p{L}{3})\.$/u, "$1");
}

/** "Yamada, Taro" gives "Taro Yamada". Anything with a digit, such as a year of birth, is no name. */
function toVariant(value: unknown, votes: number): NameVariant[] {
  const candidate = tidy(value);
  if (!isLatinScript(candidate)) return [];
  if (!candidate.includes(",")) {
    return /\d/.test(candidate) ? [] : [{ name: candidate, isReordered: false, votes }];
  }
  const [surname, givenName, ...more] = candidate
    .split(",")
    .map((piece) => piece.trim())
    .filter((piece) => piece !== "" && !/\d/.test(piece));
  if (!surname || more.length > 0) return [];
  const name = givenName ? putLastNameLast(`${surname}, ${givenName}`) : surname;
  return [{ name, isReordered: true, votes }];
}

/** "Rowling, J. K." gives "J. K. Rowling"; "Martin Luther King, Jr." stays. */
export function putLastNameLast(name: string): string {
  const [lastName = "", otherNames = "", ...more] = name.split(",").map((part) => part.trim());
  const isAddition = AFTER_NAMES.has(otherNames.toLowerCase().replaceAll(/[. ]/g, ""));
  return !otherNames || isAddition || more.length > 0 ? name : `${otherNames} ${lastName}`;
}

function keyOf({ name }: NameVariant): string {
  return name.toLowerCase().replace(/\.$/, "");
}

function tidy(value: unknown): string {
  const name = typeof value === "string" ? value.replace(/[\s\0]+/g, " ").trim() : "";
  return Array.from(name).slice(0, MAX_LENGTH).join("");
}

export function isLatinScript(text: string): boolean {
  const letters = lettersOf(text);
  return letters !== "" && /^\p{Script=Latin}+$/u.test(letters);
}

function lettersOf(text: string): string {
  return text.replace(/[^\p{L}]|[\p{Script=Common}\p{Script=Inherited}]/gu, "");
}

function isAllCapitals(word: string): boolean {
  const letters = lettersOf(word);
  return (
    letters.length >= 2 && letters === letters.toUpperCase() && letters !== letters.toLowerCase()
  );
}

function hasCapitalsWord(name: string): boolean {
  return name.split(/[\s-]+/).some(isAllCapitals);
}

function lowerCapitals(word: string): string {
  const [first = "", ...rest] = Array.from(word);
  return isAllCapitals(word) ? first + rest.join("").toLowerCase() : word;
}
