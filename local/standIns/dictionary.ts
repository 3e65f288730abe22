/*
 * Answers dictionary lookups from two small word lists held in memory. A path such as
 * `collegiate/json/book` names the list and the word; `answer` returns the matching entries as
 * records, or a plain list of similar words if there are none. The lists are text tables that
 * `readEntries` parses once, when the module loads. `formsOf` supplies the spellings for the
 * search, the suggestions and the stems of a record.
 */
import { withMoods } from "./moods";

/** Stands in for Merriam-Webster's dictionaries at `/local/dictionary/`, in their own form of reply. */
export const answerDictionary = withMoods((request, path) =>
  answer(path, new URL(request.url).searchParams),
);

interface Entry {
  /** With an asterisk between the syllables. */
  headword: string;
  /**
   * Empty in an entry that only points to another, as `col*our` does.
   */
  partOfSpeech: string;
  definitions: string[];
  /** The forms under which it is found too. */
  forms: string[];
}

function answer(path: string, query: URLSearchParams): Response {
  // The service says so with a status that promises JSON.
  if (!query.get("key")) return new Response("Invalid API key.");
  // A path of any other shape names no list and ends in the 404 below.
  const [, reference = "", asked = ""] = /^(\w+)\/json\/(.*)$/.exec(path) ?? [];
  const entries = dictionaries[reference];
  if (!entries) return new Response("Not Found", { status: 404 });

  // The word is still percent-encoded in the path: `ma%C3%B1ana` becomes `mañana`. Lowering the
  // case is enough because the lists hold lower-case forms only.
  const word = decodeURIComponent(asked).toLowerCase();
  // Every entry that has the form is returned, so `book` gives noun and verb, and `ran` finds
  // `run`.
  const found = entries.filter((entry) => formsOf(entry).includes(word));
  if (found.length > 0) return Response.json(found.map((entry) => toRecord(entry, reference)));
  // Suggestions share the first three letters: `librery` finds `library` and `libraries`. They are
  // bare strings, which sets them apart from entries; if nothing is near, the list is empty.
  const nearby = entries.flatMap(formsOf).filter((form) => form.startsWith(word.slice(0, 3)));
  return Response.json(nearby);
}

/**
 * `li*brary` gives `library`, then `libraries`. The headword must stay first, since `toRecord`
 * takes the first form as the id.
 */
function formsOf({ headword, forms }: Entry): string[] {
  return [headword.replaceAll("*", ""), ...forms];
}

function toRecord(entry: Entry, reference: string) {
  const { headword, partOfSpeech, definitions } = entry;
  const stems = formsOf(entry);
  // Only the first definition is looked at. `chiefly British spelling of → color` splits into
  // label and target; without an arrow, `target` is undefined.
  const [label, target] = definitions[0]?.split(" → ") ?? [];
  if (target) {
    // Such a record carries its target in `cxs` and has no part of speech and no senses.
    const cxs = [{ cxl: label, cxtis: [{ cxt: target }] }];
    return { meta: { id: stems[0], stems }, hwi: { hw: headword }, cxs, shortdef: [] };
  }
  // The definitions go out twice: in `def` each is a sense of its own, numbered from 1, and in
  // `shortdef` they stand as plain texts.
  return {
    meta: { id: stems[0], src: reference, section: "alpha", stems, offensive: false },
    hwi: { hw: headword },
    fl: partOfSpeech,
    def: [
      {
        sseq: definitions.map((text, place) => [
          ["sense", { sn: String(place + 1), dt: [["text", `{bc}${text}`]] }],
        ]),
      },
    ],
    shortdef: definitions,
  };
}

/** One line an entry: headword, part of speech, definitions and other forms. An arrow leads to another entry. */
function readEntries(lines: string): Entry[] {
  // Only a semicolon with a space parts two items: `path, road; way` is two definitions, the first
  // with its comma. `filter` drops the empty item that an empty column would leave.
  const listOf = (text: string) => text.split("; ").filter(Boolean);
  return lines
    .trim()
    .split("\n")
    .map((line) => {
      // The spaces around the bars are not part of the texts, hence the trim. A line with fewer
      // than four columns gets empty ones.
      const [headword = "", partOfSpeech = "", definitions = "", forms = ""] = line
        .split("|")
        .map((part) => part.trim());
      return { headword, partOfSpeech, definitions: listOf(definitions), forms: listOf(forms) };
    });
}

/**
 * The keys are the names that may stand in the path. A new line needs its four columns in order,
 * no bar inside a text, and lower-case forms. A spelling is found only if it is written out:
 * `cantar` lists `cantó`, while `canto` gets nothing but suggestions.
 */
const dictionaries: Record<string, Entry[]> = {
  collegiate: readEntries(`
    aza*lea | noun | a garden shrub of the heath family with many bright flowers | azaleas
    bee | noun | a flying insect that makes honey and wax; a gathering of people who work or compete together | bees
    book | noun | printed pages bound together; one of the parts of a long written work | books
    book | verb | to keep a seat or a room for somebody; to write a charge against somebody into a register | books; booked; booking
    cat | noun | a small furry animal kept as a pet; any animal of the same family, such as a lion | cats
    chap*ter | noun | one of the main parts of a book; a stretch of a life or of history | chapters
    col*our | | chiefly British spelling of → color | colours
    de*fen*es*trate | verb | to throw somebody or something out of a window | defenestrated; defenestrating; defenestrates
    eph*em*er*al | adjective | lasting a very short time |
    gaudy | adjective | too bright and showy to be in good taste | gaudier; gaudiest
    gaudy | noun | a yearly feast of a British college for its former members | gaudies
    gov*ern*ess | noun | a woman who teaches the children of a house in which she lives | governesses
    ha*rass | verb | to trouble somebody again and again | harassed; harassing
    lan*tern | noun | a case with clear sides that shelters a light; the room on top of a lighthouse | lanterns
    lan*guid | adjective | without strength or spirit; slow and heavy |
    li*brary | noun | a place where books are kept for reading and lending; a collection of books | libraries
    moor | noun | a wide stretch of open, wet upland with heather | moors
    moor | verb | to make a boat fast with ropes or anchors | moors; moored; mooring
    novel | noun | a long invented story in prose | novels
    novel | adjective | new and unlike anything known before |
    per*spi*ca*cious | adjective | quick to see and understand what others miss |
    per*spi*cac*i*ty | noun | the gift of seeing clearly what others miss |
    pug | noun | a small dog with a flat, wrinkled face and a curled tail | pugs
    quill | noun | a large stiff feather; a pen made from one; one of the spines of a porcupine | quills
    quire | noun | twenty-four sheets of paper of one size; a set of folded sheets in a book | quires
    read | verb | to take in the meaning of what is written; to say written words aloud | reads; reading
    run | verb | to go faster than a walk; to work, as a machine does; to flow | runs; ran; running
    ser*en*dip*i*ty | noun | the luck of finding good things that one was not looking for |
    so*lil*o*quy | noun | a speech in a play that a character makes when alone | soliloquies
    tac*i*turn | adjective | not inclined to talk |
    vo*lu*mi*nous | adjective | very large or very full; filling many pages |
    whale | noun | a very large animal that lives in the sea and breathes air | whales
    word | noun | the smallest piece of speech that has a meaning of its own; a promise | words
  `),
  spanish: readEntries(`
    abue*lo | masculine noun | grandfather | abuelos
    ami*go | masculine noun | friend | amigos
    ca*ba*lle*ro | masculine noun | gentleman; knight | caballeros
    ca*mi*no | masculine noun | path, road; way | caminos
    can*tar | verb | to sing | canta; cantan; cantó
    ca*sa | feminine noun | house; home | casas
    cuen*to | masculine noun | story, tale | cuentos
    ga*to | masculine noun | cat; jack (for a car) | gatos
    le*er | verb | to read | lee; leen; leyó; leyendo
    li*bro | masculine noun | book | libros
    lu*na | feminine noun | moon | lunas
    ma*ña*na | feminine noun | morning | mañanas
    ma*ña*na | adverb | tomorrow |
    mo*li*no | masculine noun | mill | molinos
    no*che | feminine noun | night, evening | noches
    pa*la*bra | feminine noun | word; speech | palabras
    pe*rro | masculine noun | dog | perros
    so*le*dad | feminine noun | loneliness, solitude | soledades
    sue*ño | masculine noun | dream; sleepiness | sueños
    vien*to | masculine noun | wind | vientos
    book | noun | libro | books
    cat | noun | gato | cats
    word | noun | palabra | words
  `),
};
