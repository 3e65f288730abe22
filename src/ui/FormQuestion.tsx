import type { ReactNode } from "react";

import { useTranslation } from "@/backend/i18n";

import { InlinePrompt } from "./InlinePrompt";

interface FormQuestionProps {
  form: { question: string | null; confirm: () => void; takeBack: () => void };
  /** The form's buttons. */
  children: ReactNode;
}

/** Asks in place of a form's buttons whether what was typed is meant, where that may be a slip. */
export function FormQuestion({ form, children }: FormQuestionProps) {
  const { t } = useTranslation();
  if (!form.question) return children;
  return (
    <InlinePrompt
      message={form.question}
      primaryLabel={t("sharedReads.position.confirmJumpSave")}
      onPrimary={form.confirm}
      secondaryLabel={t("sharedReads.position.confirmJumpEdit")}
      onSecondary={form.takeBack}
    />
  );
}
