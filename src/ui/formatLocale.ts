import { type Locale, useLocales } from "expo-localization";
import { useTranslation } from "react-i18next";

/** How the reader's region writes numbers, dates and times; the texts stay English. */
export function useFormatLocale(): string {
  const { i18n } = useTranslation();
  return chooseFormatLocale(i18n.language, useLocales());
}

/** A count as the texts take it: it chooses the plural, and stands there as the region writes it. */
export function useCounted(): (count: number) => { count: number; formatted: string } {
  const locale = useFormatLocale();
  return (count) => ({ count, formatted: count.toLocaleString(locale) });
}

type DeviceLocale = Pick<Locale, "languageTag" | "languageCode" | "regionCode">;

export function chooseFormatLocale(language: string, deviceLocales: DeviceLocale[]): string {
  const base = language.split("-")[0]?.toLowerCase();
  const sameLanguage = deviceLocales.find(
    ({ languageCode }) => languageCode?.toLowerCase() === base,
  );
  const region = deviceLocales[0]?.regionCode;
  const candidates = [sameLanguage?.languageTag, region && `${language}-${region}`];
  return candidates.find((tag) => tag && isUsableLocale(tag)) || language;
}

export function isUsableLocale(tag: string): boolean {
  try {
    new Intl.DateTimeFormat(tag);
    return true;
  } catch {
    return false;
  }
}
