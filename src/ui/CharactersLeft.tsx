import { useTranslation } from "@/backend/i18n";

import { ThemedText } from "./ThemedText";

interface CharactersLeftProps {
  /** As the field itself counts: one that cuts what is too long counts an emoji twice. */
  length: number;
  limit: number;
  /** Shown only once so few are left. */
  from?: number;
}

/** How much more fits into a field, below zero how much is too much. */
export function CharactersLeft({ length, limit, from = limit }: CharactersLeftProps) {
  const { t } = useTranslation();
  const count = limit - length;
  if (count > from) return null;
  return (
    <ThemedText
      type="small"
      themeColor={count <= 0 ? "danger" : "textSecondary"}
      aria-live="polite"
    >
      {t("chat.conversation.charactersLeft", { count })}
    </ThemedText>
  );
}
