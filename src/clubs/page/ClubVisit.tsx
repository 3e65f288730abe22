import { View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { Button } from "@/ui/Button";
import { ThemedText } from "@/ui/ThemedText";

import { type ClubPage, getVisibleRequestStatus } from "../clubPage";
import { cancelClubRequest, joinPublicClub, requestClubMembership } from "../membership";
import type { ClubState } from "../useClub";
import { UnsentAnnouncements } from "./UnsentAnnouncements";
import { VisitorPicks } from "./VisitorPicks";

interface ClubVisitProps {
  clubId: string;
  club: ClubState;
  page: ClubPage;
}

/** For readers who aren't members: the way in, and what the club lets them see of its reading. */
export function ClubVisit({ clubId, club, page: { listing, preview } }: ClubVisitProps) {
  const { t } = useTranslation();
  const requestStatus = getVisibleRequestStatus(listing.join_request_status);
  const isPublic = listing.visibility === "public";

  return (
    <>
      {club.userId && <UnsentAnnouncements userId={club.userId} clubId={clubId} hasFocus />}
      <View aria-live="polite">
        {requestStatus && <ThemedText>{t(`clubs.membership.${requestStatus}`)}</ThemedText>}
      </View>
      {requestStatus === "pending" ? (
        <Button
          label={t("clubs.membership.cancelRequest")}
          variant="secondary"
          loading={club.isBusy}
          onPress={() => void club.run(() => cancelClubRequest(clubId))}
        />
      ) : (
        <Button
          label={t(isPublic ? "clubs.join" : "clubs.membership.request")}
          loading={club.isBusy}
          onPress={() =>
            void club.run(() => (isPublic ? joinPublicClub : requestClubMembership)(clubId))
          }
        />
      )}
      {listing.has_public_preview ? (
        <VisitorPicks clubId={clubId} reading={preview} />
      ) : (
        <ThemedText themeColor="textSecondary">{t("clubs.directory.previewHidden")}</ThemedText>
      )}
    </>
  );
}
