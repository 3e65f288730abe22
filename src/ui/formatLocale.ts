import { getLocales, type Locale } from "expo-localization";
import { AppState } from "react-native";

import i18n from "@/backend/i18n";
import { createStore, useStore } from "@/backend/store";

import { useTimeZone } from "./timeZone";

/**
 * How the reader's region writes numbers, dates and times; the texts stay English. The time zone stands at
 * its end, where formatters pass over it: after a journey every text with a time in it is written anew.
 */
export function useFormatLocale(): string {
  const locale = useStore(deviceLocale);
  const zone = useTimeZone()?.match(/[a-z0-9]{1,8}/gi);
  const zoned = zone && `${locale}-x-${zone.join("-")}`;
  return zoned && isUsableLocale(zoned) ? zoned : locale;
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

// Whatever writes a number asks, and only making a formatter tells, which takes long on a phone.
const usableLocales = new Map<string, boolean>();

function isUsableLocale(tag: string): boolean {
  const known = usableLocales.get(tag);
  if (known !== undefined) return known;
  let isUsable = true;
  try {
    new Intl.DateTimeFormat(tag);
  } catch {
    isUsable = false;
  }
  usableLocales.set(tag, isUsable);
  return isUsable;
}

// Each row of a list asks, and the device takes its time to answer. Languages are changed in its settings, from
// where the reader comes back.
const readLocale = () => chooseFormatLocale(i18n.language, getLocales());
const deviceLocale = createStore(readLocale());
AppState.addEventListener("change", () => deviceLocale.set(readLocale()));
