import ArchiveX from "lucide-react-native/icons/archive-x";
import Ellipsis from "lucide-react-native/icons/ellipsis";
import EyeOff from "lucide-react-native/icons/eye-off";
import Flag from "lucide-react-native/icons/flag";
import Plus from "lucide-react-native/icons/plus";
import RotateCcw from "lucide-react-native/icons/rotate-ccw";
import { useState } from "react";

import { useTranslation } from "@/backend/i18n";
import { changeClubBooks } from "@/clubs/books/changeClubBooks";
import { getClubBookConflict } from "@/clubs/books/clubBooks";
import { canReportClub } from "@/clubs/clubPage";
import { addClubBook, isStaffRole } from "@/clubs/clubs";
import { ActionMenu, type MenuAction } from "@/ui/ActionMenu";
import { IconButton } from "@/ui/IconButton";

import { ModerationSheet } from "./ModerationSheet";
import type { ClubPickCandidate } from "./replies";
import { ReportPickSheet } from "./ReportPickSheet";
import type { PickPartProps } from "./useClubPicks";

const MODERATIONS = [
  { status: "active", label: "clubs.picks.restoreCandidate", icon: RotateCcw },
  { status: "hidden", label: "clubs.picks.hideCandidate", icon: EyeOff },
  { status: "retired", label: "clubs.picks.retireCandidate", icon: ArchiveX },
] as const;

interface CandidateOptionsProps extends PickPartProps {
  candidate: ClubPickCandidate;
}

/** The button at the end of a nomination, and what it opens. */
export function CandidateOptions({ candidate, ...part }: CandidateOptionsProps) {
  const { clubId, club, role, show } = part;
  const { id, book, status } = candidate;
  const { t } = useTranslation();
  const [step, setStep] = useState<"options" | "report" | ClubPickCandidate["status"] | null>(null);
  const title = book?.title ?? t("clubs.unavailableBook");
  const close = () => setStep(null);

  const actions: MenuAction[] = [];
  if (isStaffRole(role)) {
    if (book) {
      const { work_id: workId } = book;
      actions.push({
        label: t("clubs.picks.addUpcoming"),
        icon: Plus,
        onPress: async () => {
          const add = () =>
            changeClubBooks(
              clubId,
              () => addClubBook(clubId, workId, "upcoming"),
              (books) => getClubBookConflict(books, workId, "upcoming") === "upcoming",
            );
          if (await club.run(add)) close();
        },
      });
    }
    for (const { status: next, label, icon } of MODERATIONS) {
      // What is retired can only come back.
      if (next === status || (next === "hidden" && status === "retired")) continue;
      actions.push({ label: t(label), icon, onPress: () => setStep(next) });
    }
  }
  if (canReportClub(role, false)) {
    actions.push({
      label: t("clubs.picks.reportNomination"),
      icon: Flag,
      onPress: () => setStep("report"),
    });
  }
  if (actions.length === 0) return null;

  return (
    <>
      <IconButton
        icon={Ellipsis}
        label={t("clubs.picks.candidateOptions", { title })}
        onPress={() => setStep("options")}
        isPlain
      />
      {step === "options" && (
        <ActionMenu
          visible
          title={title}
          actions={actions}
          isBusy={club.isBusy}
          error={club.runError}
          onClose={() => {
            if (club.isBusy) return;
            close();
            club.clearRunError();
          }}
        />
      )}
      {step === "report" && (
        <ReportPickSheet
          {...{ clubId, show, id }}
          title={t("clubs.picks.reportNomination")}
          subject={title}
          onClose={close}
        />
      )}
      {MODERATIONS.map(
        (moderation) =>
          step === moderation.status && (
            <ModerationSheet
              key={moderation.status}
              id={id}
              title={title}
              actionLabel={t(moderation.label)}
              onSave={(reason) =>
                part.picks.change({
                  p_action: "moderate",
                  p_payload: { candidate_id: id, status: moderation.status, reason },
                })
              }
              onClose={close}
            />
          ),
      )}
    </>
  );
}
