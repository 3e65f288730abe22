import { useTranslation } from "react-i18next";

import { getLanguageName } from "./bookTexts";

/** Names the language of an edition, also on phones that can't name languages. */
export function useLanguageName(code: string | null | undefined): string | null {
  const { t, i18n } = useTranslation();
  return getLanguageName(code, i18n.language, t("book.languageNames", { returnObjects: true }));
}
