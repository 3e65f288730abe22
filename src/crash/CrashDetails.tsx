import { useTranslation } from "@/backend/i18n";
import { CardQuote } from "@/safety/CardQuote";
import { formatMoment } from "@/ui/days";
import { useFormatLocale } from "@/ui/formatLocale";
import { useLoad } from "@/ui/hooks";
import { LoadingOrError } from "@/ui/LoadingOrError";
import { ThemedText } from "@/ui/ThemedText";

import { getCrashReports, type StoredCrashReport, versionsAffected } from "./crashGroups";

const NAMED_PLATFORMS = ["android", "ios", "web"] as const;

interface CrashDetailsProps {
  groupId: string;
  reportCount: number;
}

/** What the newest report of a fault says, and in which versions the fault was seen. */
export function CrashDetails({ groupId, reportCount }: CrashDetailsProps) {
  const { t } = useTranslation();
  const reports = useLoad(() => getCrashReports(groupId), [groupId], {
    refresh: String(reportCount),
  });

  if (!reports.data) {
    return <LoadingOrError error={reports.error} onRetry={() => void reports.reload()} />;
  }
  const [latest] = reports.data;
  if (!latest) {
    return (
      <ThemedText type="small" themeColor="textSecondary">
        {t("crashReports.admin.noReports")}
      </ThemedText>
    );
  }

  const versions = versionsAffected(reports.data);
  return (
    <CardQuote>
      {versions.length > 0 && (
        <ThemedText type="small">
          {t("crashReports.admin.versionsAffected", { versions: versions.join(", ") })}
        </ThemedText>
      )}
      <ThemedText type="smallBold">{t("crashReports.admin.latestReport")}</ThemedText>
      <ReportLines report={latest} />
      <ThemedText type={latest.stack ? "code" : "small"} selectable>
        {latest.stack ?? t("crashReports.admin.noStack")}
      </ThemedText>
    </CardQuote>
  );
}

function ReportLines({ report }: { report: StoredCrashReport }) {
  const { t } = useTranslation();
  const locale = useFormatLocale();
  const { appVersion: version, buildNumber: build, breadcrumbs } = report;
  const platform = NAMED_PLATFORMS.find((named) => named === report.platform) ?? "other";

  const lines = [
    t(`crashReports.admin.sources.${report.source}`),
    t("crashReports.admin.happened", { date: formatMoment(report.occurredAt, locale) }),
    report.reporter
      ? t("crashReports.admin.from", { username: report.reporter.username })
      : t("crashReports.admin.fromDeleted"),
    t("crashReports.admin.device", {
      model: report.deviceModel ?? t("crashReports.admin.unknownDevice"),
      platform: t(`crashReports.admin.platforms.${platform}`),
      os: report.osVersion ?? "",
    }),
    version &&
      (build
        ? t("crashReports.admin.appVersionBuild", { version, build })
        : t("crashReports.admin.appVersion", { version })),
    report.route && t("crashReports.admin.route", { route: report.route }),
    breadcrumbs.length > 0 &&
      t("crashReports.admin.visitedBefore", {
        routes: breadcrumbs.map(({ route }) => route).join(" → "),
      }),
  ].filter(Boolean);

  return lines.map((line) => (
    <ThemedText key={String(line)} type="small">
      {line}
    </ThemedText>
  ));
}
