import { useState } from "react";

import { useTranslation } from "@/backend/i18n";

import { AdminPage } from "./AdminPage";
import { ReportCard } from "./ReportCard";
import { getReports, REPORT_STATUSES, type ReportStatus } from "./reports";
import { useAdminList } from "./useAdminList";

export function ReportsScreen() {
  const { t } = useTranslation();
  const [status, setStatus] = useState<ReportStatus>("open");
  const [notice, setNotice] = useState<string | null>(null);
  const reports = useAdminList(() => getReports(status), [status]);

  return (
    <AdminPage
      title={t("safety.admin.title")}
      tabs={REPORT_STATUSES.map((value) => ({ value, label: t(`safety.admin.tabs.${value}`) }))}
      tab={status}
      onTabChange={(next) => {
        setNotice(null);
        setStatus(next);
      }}
      notice={notice}
      list={reports}
      emptyText={t(`safety.admin.empty.${status}`)}
      renderItem={(report) => (
        <ReportCard
          key={report.id}
          report={report}
          onResolved={(result) => {
            setNotice(t(`safety.admin.resolved.${result}`));
            // Taking content down settles every other report on it too.
            if (result === "removed") void reports.reload();
            else reports.removeItem(report.id);
          }}
        />
      )}
    />
  );
}
