import type { ComponentProps } from "react";

import { useTranslation } from "@/backend/i18n";
import { TextField } from "@/ui/TextField";

export function EmailField(props: Omit<ComponentProps<typeof TextField>, "label">) {
  const { t } = useTranslation();
  return (
    <TextField
      {...props}
      label={t("auth.email")}
      autoCapitalize="none"
      autoComplete="email"
      keyboardType="email-address"
    />
  );
}
