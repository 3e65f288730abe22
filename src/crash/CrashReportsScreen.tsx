import { useState } from "react";

import { useTranslation } from "@/backend/i18n";
import { AdminPage } from "@/safety/AdminPage";
import { useAdminList } from "@/safety/useAdminList";

import { CrashGroupCard } from "./CrashGroupCard";
import { CRASH_GROUP_STATUSES, type CrashGroupStatus, getCrashGroups } from "./crashGroups";
import { CrashTestCard } from "./CrashTestCard";

export function CrashReportsScreen() {
  const { t } = useTranslation();
  const [status, setStatus] = useState<CrashGroupStatus>("open");
  const [notice, setNotice] = useState<string | null>(null);
  const groups = useAdminList(() => getCrashGroups(status), [status]);

  return (
    <AdminPage
      title={t("crashReports.admin.title")}
      tabs={CRASH_GROUP_STATUSES.map((value) => ({
        value,
        label: t(`crashReports.admin.tabs.${value}`),
      }))}
      tab={status}
      onTabChange={(next) => {
        setNotice(null);
        setStatus(next);
      }}
      notice={notice}
      list={groups}
      emptyText={t(`crashReports.admin.empty.${status}`)}
      renderItem={(group) => (
        <CrashGroupCard
          key={group.id}
          group={group}
          onStatusChanged={(next) => {
            setNotice(t(`crashReports.admin.statusChanged.${next}`));
            groups.removeItem(group.id);
          }}
        />
      )}
    >
      <CrashTestCard onSent={() => void groups.reload()} />
    </AdminPage>
  );
}
