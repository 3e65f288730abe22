import { useTranslation } from "@/backend/i18n";
import { getCatalogGapCounts } from "@/contributions/gaps/catalogGaps";
import { openPage } from "@/navigation/navigation";
import { useCounted } from "@/ui/formatLocale";
import { useLoad } from "@/ui/hooks";

import { SettingRow } from "./SettingRow";
import { SettingsSection } from "./SettingsSection";

export function CatalogSection({ isAdmin }: { isAdmin: boolean }) {
  const { t } = useTranslation();
  return (
    <SettingsSection title={t("settings.catalog")}>
      <SettingRow
        label={t("settings.catalogUpdates")}
        onPress={() => openPage("/profile/catalog-updates")}
      />
      {isAdmin && <CatalogGapsRow />}
    </SettingsSection>
  );
}

/** Books that an admin may look for. Without the counts there is no row. */
function CatalogGapsRow() {
  const { t } = useTranslation();
  const counted = useCounted();
  const { data: counts } = useLoad(getCatalogGapCounts, [], { on: "focus" });
  if (!counts) return null;
  return (
    <SettingRow
      label={t("catalogGaps.title")}
      help={t("catalogGaps.counts", {
        missing: counted(counts.missing).formatted,
        turnedDown: counted(counts.turnedDown).formatted,
      })}
      onPress={() => openPage("/profile/catalog-gaps")}
    />
  );
}
