import { useTranslation } from "react-i18next";

import { ThemedText } from "./ThemedText";

interface CharactersLeftProps {
  text: string;
  limit: number;
  /** Shown only once so few are left. */
  from?: number;
}

/** How much more fits into a field, counted as the field itself counts. */
export function CharactersLeft({ text, limit, from = limit }: CharactersLeftProps) {
  const { t } = useTranslation();
  const count = Math.max(0, limit - text.length);
  if (count > from) return null;
  return (
    <ThemedText
      type="small"
      themeColor={count === 0 ? "danger" : "textSecondary"}
      aria-live="polite"
    >
      {t("chat.conversation.charactersLeft", { count })}
    </ThemedText>
  );
}
