import Flag from "lucide-react-native/icons/flag";

import { useTranslation } from "@/backend/i18n";
import { reportClub } from "@/clubs/clubs";
import { ReportForm } from "@/safety/ReportForm";
import { DialogSheet } from "@/ui/DialogSheet";

import type { PickPartProps } from "./useClubPicks";

/** What reports can hold beside the reference. */
const DETAILS_LENGTH = 800;
const REPORT_LENGTH = 1000;

interface ReportPickSheetProps extends Pick<PickPartProps, "clubId" | "show"> {
  /** "Report list" */
  title: string;
  /** The list's name or the book's title. */
  subject: string;
  /** Of the list or the nomination. */
  id: string;
  onClose: () => void;
}

/** Reports the club for something on its lists, which the report names. */
export function ReportPickSheet(props: ReportPickSheetProps) {
  const { clubId, show, title, subject, id, onClose } = props;
  const { t } = useTranslation();
  return (
    <DialogSheet visible title={title} onClose={onClose}>
      <ReportForm
        id={id}
        title={subject}
        submitLabel={t("clubs.report")}
        submitIcon={Flag}
        detailsMaxLength={DETAILS_LENGTH}
        onSubmit={async (reason, details) => {
          const context = { reference: `${title} ${id}`, details: details.trim() };
          const text = t("clubs.picks.reportContext", context).slice(0, REPORT_LENGTH);
          await reportClub(clubId, reason, text);
        }}
        onSent={() => {
          onClose();
          show({ notice: t("clubs.reportSent") });
        }}
        onCancel={onClose}
      />
    </DialogSheet>
  );
}
