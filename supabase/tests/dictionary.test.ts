import { addReader, sql } from "../../local/testing/readers";
import { loadDictionary } from "../jmdict";

const HEAD = `<?xml version="1.0" encoding="UTF-8"?>
<!DOCTYPE JMdict [
<!ELEMENT JMdict (entry*)>
<!-- An entry's head isn't an <entry> yet. -->
<!ATTLIST gloss xml:lang CDATA "eng">
<!ENTITY v1 "Ichidan verb">
<!ENTITY vt "transitive verb">
<!ENTITY n "noun (common) (futsuumeishi)">
<!ENTITY uk "word usually written using kana alone">
]>
<JMdict>`;

const EAT = `<entry><ent_seq>1358280</ent_seq>
  <k_ele><keb>食べる</keb><ke_pri>ichi1</ke_pri></k_ele>
  <k_ele><keb>喰べる</keb></k_ele>
  <r_ele><reb>くらべる</reb><re_restr>喰べる</re_restr></r_ele>
  <r_ele><reb>たべる</reb></r_ele>
  <sense><pos>&v1;</pos><pos>&vt;</pos><gloss>to eat</gloss><gloss xml:lang="ger">essen</gloss></sense>
  <sense><misc>&uk;</misc><gloss>to live on &amp; off</gloss></sense>
  <sense><pos>&n;</pos><gloss xml:lang="ger">Speise</gloss></sense>
</entry>`;

const COFFEE = `<entry><ent_seq>1049180</ent_seq>
  <r_ele><reb>コーヒー</reb><re_pri>nf04</re_pri></r_ele>
  <sense><pos>&n;</pos><gloss>coffee</gloss></sense>
</entry>`;

/** As a file comes: in pieces that end anywhere. */
async function* inPieces(text: string): AsyncGenerator<string> {
  for (let start = 0; start < text.length; start += 7) {
    yield await Promise.resolve(text.slice(start, start + 7));
  }
}

test("the dictionary is loaded whole or not at all", async () => {
  const { client } = await addReader();
  const look = async (...forms: string[]) => {
    const { data } = await client.rpc("look_up_japanese_words", { p_forms: forms });
    return data as unknown;
  };

  expect(await loadDictionary(inPieces(`${HEAD}${EAT}${COFFEE}</JMdict>`), sql)).toBe(2);
  const coffee = {
    headword: "コーヒー",
    reading: null,
    forms: ["コーヒー"],
    isCommon: false,
    senses: [{ pos: ["n"], glosses: ["coffee"] }],
  };
  const eat = {
    headword: "食べる",
    reading: "たべる",
    forms: ["食べる", "喰べる", "くらべる", "たべる"],
    isCommon: true,
    senses: [
      { pos: ["v1", "vt"], glosses: ["to eat"] },
      { pos: ["v1", "vt"], glosses: ["to live on & off"] },
    ],
  };
  expect(await look("コーヒー", "喰べる")).toEqual([coffee, eat]);

  await expect(loadDictionary(inPieces(`${HEAD}${COFFEE}<entry>`), sql)).rejects.toThrow();
  await expect(loadDictionary(inPieces(`${HEAD}</JMdict>`), sql)).rejects.toThrow("no dictionary");
  expect(await look("たべる")).toEqual([eat]);
});
