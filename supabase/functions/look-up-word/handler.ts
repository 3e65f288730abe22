import type { Context } from "../_shared/context.ts";
import { limitRate } from "../_shared/limits.ts";
import { askOutside, listOf, recordOf, textOf } from "../_shared/outside.ts";
import { createHandler, readBody, Refusal, requireText } from "../_shared/reply.ts";

interface Sense {
  headword: string;
  partOfSpeech: string;
  definition: string;
}

type Answer = { status: "found"; senses: Sense[] } | { status: "notFound" };

/** Each dictionary's name in the service's addresses, and the setting with its key. */
const DICTIONARIES = {
  english: { reference: "collegiate", key: "DICTIONARY_ENGLISH_KEY" },
  spanish: { reference: "spanish", key: "DICTIONARY_SPANISH_KEY" },
};

const DAY_SECONDS = 24 * 60 * 60;

/** Dictionaries hardly change: an answer serves for as long as the function runs. */
const answers = new Map<string, Answer>();

/** Looks a word up in one of Merriam-Webster's dictionaries. */
export const handle = createHandler(async (request, context) => {
  const reader = await context.requireReader(request);
  const body = await readBody(request);
  const word = requireText(body.word).trim();
  const { dictionary } = body;
  const isKnown = dictionary === "english" || dictionary === "spanish";
  if (!isKnown || Array.from(word).length > 100) throw new Refusal(400, "invalid_request");

  // No dictionary lists them, and "." and ".." would lead to another address.
  if (!/[\p{L}\p{N}]/u.test(word)) return { status: "notFound" };

  const { reference, key: keyName } = DICTIONARIES[dictionary];
  const key = context.settings[keyName];
  if (!key) throw new Refusal(503, "service_unavailable");

  const address = `${reference}/json/${encodeURIComponent(word)}`;
  const known = answers.get(address);
  if (known) return known;
  await limitRate(context, "look_up_word", reader.id, 200, DAY_SECONDS);
  // What a free key allows.
  const { DICTIONARY_DAILY_LIMIT = "1000" } = context.settings;
  await limitRate(context, keyName, "everybody", Number(DICTIONARY_DAILY_LIMIT), DAY_SECONDS);
  const answer = await ask(context, address, key);
  answers.set(address, answer);
  return answer;
});

async function ask(context: Context, address: string, key: string): Promise<Answer> {
  const { DICTIONARY_URL = "https://www.dictionaryapi.com/api/v3/references" } = context.settings;
  const url = `${DICTIONARY_URL}/${address}?key=${encodeURIComponent(key)}`;
  const reply = (await askOutside(context, url)) ?? [];
  if (!Array.isArray(reply)) throw new Refusal(502, "source_failed");
  // An unknown word is answered with spellings that come near it: texts in place of entries.
  const senses = listOf(reply, toSenses).flat();
  return senses.length > 0 ? { status: "found", senses } : { status: "notFound" };
}

function toSenses(value: unknown): Sense[] {
  const entry = recordOf(value);
  // "vo*lu*mi*nous"
  const headword = textOf(recordOf(entry.hwi).hw)?.replaceAll("*", "") ?? "";
  const partOfSpeech = textOf(entry.fl) ?? "";
  const texts = listOf(entry.shortdef, String);
  const definitions = listOf(
    // "colour" has no definition, but is the "chiefly British spelling of" "color".
    texts.length > 0 ? texts : listOf(entry.cxs, toReference),
    (text) => textOf(withoutMarkup(text), 2000),
  );
  return definitions.map((definition) => ({ headword, partOfSpeech, definition }));
}

function toReference(value: unknown): string {
  const { cxl, cxtis } = recordOf(value);
  const words = listOf(cxtis, (target) => textOf(recordOf(target).cxt));
  return `${textOf(cxl) ?? ""} ${words.join(", ")}`;
}

/** "{bc}a kind of {it}tree{/it} {bc}{sx|larch||}" */
function withoutMarkup(text: unknown): string {
  return String(text)
    .replace(/\{bc\}/g, ": ")
    .replace(/\{\w+\|([^{}|]*)[^{}]*\}/g, "$1")
    .replace(/\{[^{}]*\}/g, "")
    .replace(/\s+/g, " ")
    .replace(/^[\s:]+/, "");
}
