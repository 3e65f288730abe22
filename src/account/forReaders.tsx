import type { ComponentType } from "react";

import { isSupabaseConfigured } from "@/backend/client";
import { useTranslation } from "@/backend/i18n";
import { EmptyNote } from "@/ui/EmptyNote";
import { Screen } from "@/ui/Screen";

/** For a page that needs an account: guests, who could only fail there, are told so instead. */
export function forReaders<Props extends object>(Page: ComponentType<Props>): ComponentType<Props> {
  return isSupabaseConfigured ? Page : GuestPage;
}

function GuestPage() {
  const { t } = useTranslation();
  return (
    <Screen>
      <EmptyNote>{t("profile.guest")}</EmptyNote>
    </Screen>
  );
}
