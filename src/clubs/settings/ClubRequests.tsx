import Check from "lucide-react-native/icons/check";
import X from "lucide-react-native/icons/x";
import { useState } from "react";
import { StyleSheet, View } from "react-native";

import { nameOrUsername, toPerson } from "@/account/person";
import { PersonRow } from "@/account/PersonRow";
import { useTranslation } from "@/backend/i18n";
import { Button } from "@/ui/Button";
import { ButtonRow } from "@/ui/ButtonRow";
import { formatShortDate } from "@/ui/days";
import { ErrorText } from "@/ui/ErrorText";
import { useFormatLocale } from "@/ui/formatLocale";
import { useAction, usePagedList } from "@/ui/hooks";
import { InlinePrompt } from "@/ui/InlinePrompt";
import { LoadingOrError } from "@/ui/LoadingOrError";
import { useNow } from "@/ui/now";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";

import {
  CLUB_REQUEST_PAGE_SIZE,
  type ClubJoinRequest,
  getClubRequests,
  respondToClubRequest,
} from "../membership";
import { ManageDivider, ManageSection } from "./ManageSection";

export type ClubRequestList = ReturnType<typeof useClubRequests>;

interface ClubRequestsProps {
  clubId: string;
  requests: ClubRequestList;
  /** The club has another member now, or one request less. */
  onAnswered: () => void;
}

interface Answer {
  userId: string;
  isApproval: boolean;
}

/** Those who have asked to join, the first to ask at the top. */
export function useClubRequests(clubId: string) {
  const { t } = useTranslation();
  return usePagedList<ClubJoinRequest>(
    async (loaded) => {
      const items = await getClubRequests(clubId, loaded.at(-1) ?? null);
      return { items, hasMore: items.length === CLUB_REQUEST_PAGE_SIZE };
    },
    (request) => request.user_id,
    [clubId],
    { on: "focus", fallback: t("clubs.settings.loadFailed") },
  );
}

/** Nothing when nobody waits. */
export function ClubRequests({ clubId, requests, onAnswered }: ClubRequestsProps) {
  const { t } = useTranslation();
  /** Chosen, but not confirmed yet. */
  const [chosen, setChosen] = useState<Answer | null>(null);
  const { items = [], error, moreError, hasMore, isLoading, isLoadingMore } = requests;

  const answer = useAction(
    async ({ userId, isApproval }: Answer) => {
      setChosen(null);
      try {
        await respondToClubRequest(clubId, userId, isApproval);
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

  if (items.length === 0 && !hasMore && !error && !answer.error) return null;
  return (
    <ManageSection title={t("clubs.settings.requests")}>
      <ErrorText message={answer.error} />
      {error && (
        <LoadingOrError error={isLoading ? null : error} onRetry={() => void requests.reload()} />
      )}
      {items.map((request, index) => (
        <View key={request.user_id} style={styles.request}>
          {index > 0 && <ManageDivider />}
          <RequestRow
            request={request}
            isBusy={answer.isBusy}
            chosen={chosen?.userId === request.user_id ? chosen : null}
            onChoose={setChosen}
            onConfirm={(confirmed) => void answer.run(confirmed)}
          />
        </View>
      ))}
      {moreError && <LoadingOrError error={moreError} onRetry={() => void requests.loadMore()} />}
      {hasMore && !moreError && (
        <Button
          label={t("clubs.settings.loadMoreRequests")}
          variant="secondary"
          size="small"
          loading={isLoadingMore || items.length === 0}
          onPress={() => void requests.loadMore()}
        />
      )}
    </ManageSection>
  );
}

interface RequestRowProps {
  request: ClubJoinRequest;
  isBusy: boolean;
  chosen: Answer | null;
  onChoose: (answer: Answer | null) => void;
  onConfirm: (answer: Answer) => void;
}

function RequestRow({ request, isBusy, chosen, onChoose, onConfirm }: RequestRowProps) {
  const { t } = useTranslation();
  const locale = useFormatLocale();
  const { user_id: userId, profiles: profile, requested_at: askedAt } = request;
  const date = useNow((now) => formatShortDate(askedAt, locale, now));
  const person = profile && toPerson({ id: userId, ...profile });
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
      {chosen ? (
        <InlinePrompt
          message={t(`clubs.settings.${chosen.isApproval ? "approveConfirm" : "rejectConfirm"}`, {
            name,
          })}
          primaryLabel={t(`clubs.settings.${chosen.isApproval ? "approve" : "reject"}`)}
          onPrimary={() => onConfirm(chosen)}
          secondaryLabel={t("common.cancel")}
          onSecondary={() => onChoose(null)}
        />
      ) : (
        <ButtonRow>
          <Button
            label={t("clubs.settings.approve")}
            accessibilityLabel={`${t("clubs.settings.approve")}: ${name}`}
            icon={Check}
            size="small"
            disabled={isBusy}
            onPress={() => onChoose({ userId, isApproval: true })}
          />
          <Button
            label={t("clubs.settings.reject")}
            accessibilityLabel={`${t("clubs.settings.reject")}: ${name}`}
            icon={X}
            size="small"
            variant="secondary"
            disabled={isBusy}
            onPress={() => onChoose({ userId, isApproval: false })}
          />
        </ButtonRow>
      )}
    </>
  );
}

const styles = StyleSheet.create({ request: { gap: Spacing.three } });
