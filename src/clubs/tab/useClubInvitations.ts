import { useState } from "react";

import { useTranslation } from "@/backend/i18n";
import { openClubPage, useOwnPage } from "@/navigation/navigation";
import { useAction, useLoad } from "@/ui/hooks";

import { notifyClubInvitationsChanged } from "../changes";
import { type ClubInvitation, getMyClubInvitations, respondToClubInvitation } from "../membership";

/** The reader's open invitations, and their answers. */
export function useClubInvitations() {
  const { t } = useTranslation();
  const page = useOwnPage();
  const { data, error, update, reload } = useLoad(getMyClubInvitations, [], {
    on: "focus",
    fallback: t("clubs.invitationLoadFailed"),
  });
  const [answered, setAnswered] = useState<{ id: string; isAccepted: boolean } | null>(null);

  const answer = useAction(
    async ({ id, club_id: clubId }: ClubInvitation, isAccepted: boolean) => {
      setAnswered({ id, isAccepted });
      const remove = () => update((last) => last.filter((invitation) => invitation.id !== id));
      await respondToClubInvitation(id, isAccepted).catch((failure: Error) => {
        if (failure.message === t("clubs.invitationUnavailable")) remove();
        throw failure;
      });
      remove();
      notifyClubInvitationsChanged();
      if (isAccepted && page.isShown()) {
        openClubPage(clubId);
      }
    },
    { fallback: t("clubs.invitationFailed") },
  );

  return {
    invitations: data ?? [],
    isKnown: data !== undefined || error !== null,
    answer: answer.run,
    isBusy: answer.isBusy,
    /** The one whose answer is on its way. */
    answered: answer.isBusy ? answered : null,
    error: answer.error ?? error,
    reload,
    /** Also reads again: one that was taken back isn't there to be answered. */
    retry() {
      const failed = answer.error && data?.find(({ id }) => id === answered?.id);
      if (failed && answered) void answer.run(failed, answered.isAccepted);
      else answer.clearError();
      void reload();
    },
  };
}
