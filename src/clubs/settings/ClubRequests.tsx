import Check from "lucide-react-native/icons/check";
import X from "lucide-react-native/icons/x";
import { useState } from "react";
import { useTranslation } from "react-i18next";

import { nameOrUsername, toPerson } from "@/people/person";
import { PersonRow } from "@/people/PersonRow";
import { Button } from "@/ui/Button";
import { ButtonRow } from "@/ui/ButtonRow";
import { formatShortDate } from "@/ui/days";
import { ErrorText } from "@/ui/ErrorText";
import { useFormatLocale } from "@/ui/formatLocale";
import { useAction, usePagedList } from "@/ui/hooks";
import { InlinePrompt } from "@/ui/InlinePrompt";
import { LoadingOrError } from "@/ui/LoadingOrError";
import { ThemedText } from "@/ui/ThemedText";

import {
  CLUB_REQUEST_PAGE_SIZE,
  type ClubJoinRequest,
  getClubRequests,
  respondToClubRequest,
} from "../membership";
import { ManageSection } from "./ManageSection";

interface ClubRequestsProps {
  clubId: string;
  /** The club has another member now, or one request less. */
  onAnswered: () => void;
}

/** Those who have asked to join, the first to ask at the top; nothing when nobody waits. */
export function ClubRequests({ clubId, onAnswered }: ClubRequestsProps) {
  const { t } = useTranslation();
  const requests = usePagedList<ClubJoinRequest>(
    async (loaded) => {
      const items = await getClubRequests(clubId, loaded.at(-1) ?? null);
      return { items, hasMore: items.length === CLUB_REQUEST_PAGE_SIZE };
    },
    (request) => request.user_id,
    [clubId],
    { fallback: t("clubs.settings.loadFailed") },
  );
  const { items = [], error, moreError, hasMore, isLoadingMore } = requests;
  const answer = useAction(
    async (userId: string, isApproved: boolean) => {
      try {
        await respondToClubRequest(clubId, userId, isApproved);
      } catch (failure) {
        // Somebody else may have answered it.
        void requests.reload();
        throw failure;
      }
      requests.update((waiting) => waiting.filter((request) => request.user_id !== userId));
      if (items.length === 1 && hasMore) void requests.reload();
      onAnswered();
    },
    { fallback: t("clubs.settings.responseFailed") },
  );

  if (items.length === 0 && !error && !answer.error) return null;
  return (
    <ManageSection title={t("clubs.settings.requests")}>
      <ErrorText message={answer.error} />
      {error && <LoadingOrError error={error} onRetry={() => void requests.reload()} />}
      {items.map((request) => (
        <RequestRow
          key={request.user_id}
          request={request}
          isBusy={answer.isBusy}
          onAnswer={(isApproved) => void answer.run(request.user_id, isApproved)}
        />
      ))}
      {moreError && <LoadingOrError error={moreError} onRetry={() => void requests.loadMore()} />}
      {hasMore && !moreError && (
        <Button
          label={t("clubs.settings.loadMoreRequests")}
          variant="secondary"
          size="small"
          loading={isLoadingMore}
          onPress={() => void requests.loadMore()}
        />
      )}
    </ManageSection>
  );
}

interface RequestRowProps {
  request: ClubJoinRequest;
  isBusy: boolean;
  onAnswer: (isApproved: boolean) => void;
}

function RequestRow({ request, isBusy, onAnswer }: RequestRowProps) {
  const { t } = useTranslation();
  const locale = useFormatLocale();
  const [isApproving, setIsApproving] = useState<boolean | null>(null);
  const { profiles: profile, requested_at: askedAt } = request;
  const date = formatShortDate(askedAt, locale, new Date());
  const person = profile && toPerson({ id: request.user_id, ...profile });
  const name = person ? nameOrUsername(person) : t("clubs.unavailableMember");

  return (
    <>
      {person ? (
        <PersonRow
          person={person}
          detail={t("clubs.settings.requestedBy", { username: person.username, date })}
        />
      ) : (
        <ThemedText>{`${name} · ${t("clubs.settings.requestedOn", { date })}`}</ThemedText>
      )}
      {isApproving === null ? (
        <ButtonRow>
          <Button
            label={t("clubs.settings.approve")}
            accessibilityLabel={`${t("clubs.settings.approve")}: ${name}`}
            icon={Check}
            size="small"
            disabled={isBusy}
            onPress={() => setIsApproving(true)}
          />
          <Button
            label={t("clubs.settings.reject")}
            accessibilityLabel={`${t("clubs.settings.reject")}: ${name}`}
            icon={X}
            size="small"
            variant="secondary"
            disabled={isBusy}
            onPress={() => setIsApproving(false)}
          />
        </ButtonRow>
      ) : (
        <InlinePrompt
          message={t(`clubs.settings.${isApproving ? "approveConfirm" : "rejectConfirm"}`, {
            name,
          })}
          primaryLabel={t(`clubs.settings.${isApproving ? "approve" : "reject"}`)}
          onPrimary={() => {
            setIsApproving(null);
            onAnswer(isApproving);
          }}
          secondaryLabel={t("common.cancel")}
          onSecondary={() => setIsApproving(null)}
        />
      )}
    </>
  );
}
