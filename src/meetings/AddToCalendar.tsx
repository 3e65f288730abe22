import CalendarPlus from "lucide-react-native/icons/calendar-plus";
import { useState } from "react";

import { useTranslation } from "@/backend/i18n";
import { ActionMenu, type MenuAction } from "@/ui/ActionMenu";
import { canDownloadFiles, downloadTextFile } from "@/ui/downloadTextFile";
import { useAction } from "@/ui/hooks";
import { openExternalLink } from "@/ui/openExternalLink";
import { TextLink } from "@/ui/TextLink";

import {
  buildGoogleCalendarUrl,
  buildIcsFile,
  getIcsFileName,
  type MeetingCalendarEvent,
} from "./meetingCalendar";

/** Puts the meeting into the reader's own calendar. */
export function AddToCalendar({ event }: { event: MeetingCalendarEvent }) {
  const { t } = useTranslation();
  const [isOpen, setIsOpen] = useState(false);
  const add = useAction(async (send: () => Promise<void>) => {
    await send().catch((cause: unknown) => {
      throw new Error(t("clubs.meetings.calendar.failed"), { cause });
    });
    setIsOpen(false);
  });

  const google: MenuAction = {
    label: t("clubs.meetings.calendar.google"),
    description: t("clubs.meetings.calendar.googleHint"),
    onPress: () => void add.run(() => openExternalLink(buildGoogleCalendarUrl(event))),
  };
  const file: MenuAction = {
    label: t("clubs.meetings.calendar.file"),
    description: t("clubs.meetings.calendar.fileHint"),
    onPress: () =>
      void add.run(() =>
        downloadTextFile(getIcsFileName(event.title), buildIcsFile(event), "text/calendar"),
      ),
  };

  return (
    <>
      <TextLink
        label={t("clubs.meetings.calendar.add")}
        color="textSecondary"
        icon={CalendarPlus}
        onPress={() => setIsOpen(true)}
      />
      <ActionMenu
        visible={isOpen}
        title={t("clubs.meetings.calendar.title")}
        actions={canDownloadFiles ? [google, file] : [google]}
        error={add.error}
        onClose={() => {
          add.clearError();
          setIsOpen(false);
        }}
      />
    </>
  );
}
