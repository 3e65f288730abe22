import { isRecord, nonEmptyText, textOrNull } from "@/backend/readers";

// The import into the catalog chooses names by the same rule.
import { isLatinScript, pickAuthorName } from "../../supabase/functions/_shared/authorNames";

const AUTHOR_KEY = /^OL\d+A$/;

/** Replaces each name in another script by the author's Latin one. Whatever fails keeps its name. */
export function romanizeAuthorNames(
  names: readonly string[],
  authorKeys: readonly unknown[],
  fetchAuthor: (key: string) => Promise<unknown>,
): Promise<string[]> {
  return Promise.all(
    names.map(async (name, position) => {
      const key = textOrNull(authorKeys[position]);
      if (isLatinScript(name) || !key || !AUTHOR_KEY.test(key)) return name;
      const author = await fetchAuthor(key).catch(() => null);
      return isRecord(author) && nonEmptyText(author.name) ? pickAuthorName(author) : name;
    }),
  );
}
