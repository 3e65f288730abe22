import { useTranslation } from "@/backend/i18n";
import { Button } from "@/ui/Button";
import { ErrorText } from "@/ui/ErrorText";
import { useAction } from "@/ui/hooks";
import { openExternalLink } from "@/ui/openExternalLink";

import type { AppRelease } from "./releases";

/** Opens the release's download page; the system installs it, never the app. */
export function UpdateButton({ release, size }: { release: AppRelease; size?: "small" }) {
  const { t } = useTranslation();
  const open = useAction(async () => {
    await openExternalLink(release.downloadUrl, { isSecure: true }).catch((cause: unknown) => {
      throw new Error(t("updates.openFailed"), { cause });
    });
  });

  return (
    <>
      <Button label={t("updates.install")} size={size} onPress={open.run} />
      <ErrorText message={open.error} />
    </>
  );
}
