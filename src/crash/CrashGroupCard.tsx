import { useState } from "react";
import { StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { Button } from "@/ui/Button";
import { ButtonRow } from "@/ui/ButtonRow";
import { Card } from "@/ui/Card";
import { formatMoment } from "@/ui/days";
import { ErrorText } from "@/ui/ErrorText";
import { useCounted, useFormatLocale } from "@/ui/formatLocale";
import { useAction } from "@/ui/hooks";
import { ThemedText } from "@/ui/ThemedText";

import { CrashDetails } from "./CrashDetails";
import { type CrashGroup, type CrashGroupStatus, setCrashGroupStatus } from "./crashGroups";

interface CrashGroupCardProps {
  group: CrashGroup;
  onStatusChanged: (status: CrashGroupStatus) => void;
}

export function CrashGroupCard({ group, onStatusChanged }: CrashGroupCardProps) {
  const { t } = useTranslation();
  const counted = useCounted();
  const locale = useFormatLocale();
  const [isExpanded, setIsExpanded] = useState(false);
  const [wasExpanded, setWasExpanded] = useState(false);
  const [chosen, setChosen] = useState<CrashGroupStatus | null>(null);
  const save = useAction((status: CrashGroupStatus) => setCrashGroupStatus(group.id, status));

  const { errorName: name, message } = group;
  const facts = [
    t("crashReports.admin.lastSeen", { date: formatMoment(group.lastSeenAt, locale) }),
    group.latestAppVersion &&
      t("crashReports.admin.latestVersion", { version: group.latestAppVersion }),
    group.topFrame && t("crashReports.admin.topFrame", { name: group.topFrame }),
  ].filter(Boolean);
  const choices: CrashGroupStatus[] = group.status === "open" ? ["resolved", "ignored"] : ["open"];

  async function change(status: CrashGroupStatus) {
    setChosen(status);
    if (await save.run(status)) onStatusChanged(status);
  }

  return (
    <Card>
      <ThemedText type="smallBold" selectable>
        {message ? t("crashReports.admin.errorTitle", { name, message }) : name}
      </ThemedText>
      <ThemedText type="small" themeColor="textSecondary">
        {t("crashReports.admin.reportCount", counted(group.reportCount))}
      </ThemedText>
      {group.fatalCount > 0 && (
        <ThemedText type="small" themeColor="danger">
          {t("crashReports.admin.crashCount", counted(group.fatalCount))}
        </ThemedText>
      )}
      {facts.map((fact) => (
        <ThemedText key={fact} type="small" themeColor="textSecondary">
          {fact}
        </ThemedText>
      ))}
      {wasExpanded && (
        // Only hidden, so that they needn't be read again.
        <View style={!isExpanded && styles.hidden}>
          <CrashDetails groupId={group.id} reportCount={group.reportCount} />
        </View>
      )}
      <ErrorText message={save.error} />
      <ButtonRow>
        <Button
          label={t(`crashReports.admin.${isExpanded ? "hideDetails" : "showDetails"}`)}
          variant="ghost"
          size="small"
          onPress={() => {
            setWasExpanded(true);
            setIsExpanded(!isExpanded);
          }}
        />
        {choices.map((status) => (
          <Button
            key={status}
            label={t(`crashReports.admin.setStatus.${status}`)}
            variant={status === "resolved" ? "primary" : "secondary"}
            size="small"
            onPress={() => void change(status)}
            disabled={save.isBusy}
            loading={save.isBusy && chosen === status}
          />
        ))}
      </ButtonRow>
    </Card>
  );
}

const styles = StyleSheet.create({ hidden: { display: "none" } });
