import { useTranslation } from "@/backend/i18n";
import { getOpenCrashGroupCount } from "@/crash/crashGroups";
import { openPage } from "@/navigation/navigation";
import { getOpenReportCount } from "@/safety/reports";
import { useCounted } from "@/ui/formatLocale";
import { useLoad } from "@/ui/hooks";

import { SettingRow } from "./SettingRow";
import { SettingsSection } from "./SettingsSection";

export function SafetySection({ isAdmin }: { isAdmin: boolean }) {
  const { t } = useTranslation();
  return (
    <SettingsSection title={t("settings.safety")}>
      <SettingRow label={t("blocked.title")} onPress={() => openPage("/profile/blocked")} />
      {isAdmin && <AdminRows />}
    </SettingsSection>
  );
}

/** What waits for an admin. A count that can't be had takes only its own row away. */
function AdminRows() {
  const { t } = useTranslation();
  const counted = useCounted();
  const { data: reports } = useLoad(getOpenReportCount, [], { on: "focus" });
  const { data: crashes } = useLoad(getOpenCrashGroupCount, [], { on: "focus" });
  return (
    <>
      {reports !== undefined && (
        <SettingRow
          label={t("safety.admin.settingsRow")}
          value={t("safety.admin.openCount", counted(reports))}
          onPress={() => openPage("/profile/reports")}
        />
      )}
      {crashes !== undefined && (
        <SettingRow
          label={t("crashReports.admin.settingsRow")}
          value={t("crashReports.admin.openCount", counted(crashes))}
          onPress={() => openPage("/profile/crash-reports")}
        />
      )}
    </>
  );
}
