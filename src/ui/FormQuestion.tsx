import { type ReactNode, useEffect } from "react";
import { Keyboard } from "react-native";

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
  const isAsked = form.question !== null;
  // It would stand in front of the answers.
  useEffect(() => {
    if (isAsked) Keyboard.dismiss();
  }, [isAsked]);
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
