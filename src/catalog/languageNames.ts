import { useTranslation } from "@/backend/i18n";

/** Library codes of languages, and the codes by which browsers and phones name them. */
const MARC_TO_ISO: Record<string, string> = {
  chi: "zh",
  cze: "cs",
  dut: "nl",
  fre: "fr",
  ger: "de",
  gre: "el",
  ice: "is",
  per: "fa",
  rum: "ro",
  slo: "sk",
  tib: "bo",
  wel: "cy",
  alb: "sq",
  arm: "hy",
  baq: "eu",
  bur: "my",
  geo: "ka",
  mac: "mk",
  mao: "mi",
  may: "ms",
  eng: "en",
  spa: "es",
  jpn: "ja",
  ita: "it",
  por: "pt",
  rus: "ru",
  pol: "pl",
  kor: "ko",
  ara: "ar",
  heb: "he",
  hin: "hi",
  swe: "sv",
  dan: "da",
  nor: "no",
  fin: "fi",
  tur: "tr",
  lat: "la",
  hun: "hu",
  cat: "ca",
};

/** The language's name; `names` serve on phones whose script engine can't name languages. */
export function getLanguageName(
  code: string | null | undefined,
  locale: string,
  names: Record<string, string>,
): string | null {
  if (!code) return null;
  const isoCode = MARC_TO_ISO[code] ?? code;
  // The type says that it is always there.
  const DisplayNames = Intl.DisplayNames as typeof Intl.DisplayNames | undefined;
  try {
    if (DisplayNames) {
      const options = { type: "language", fallback: "none" } as const;
      return new DisplayNames(locale, options).of(isoCode) ?? code;
    }
  } catch {
    // Not a language code that the platform knows.
  }
  return names[isoCode] ?? code;
}

/** Names the language of an edition, also on phones that can't name languages. */
export function useLanguageName(code: string | null | undefined): string | null {
  const { t, i18n } = useTranslation();
  return getLanguageName(code, i18n.language, t("book.languageNames", { returnObjects: true }));
}
