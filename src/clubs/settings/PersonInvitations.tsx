import Search from "lucide-react-native/icons/search";
import UserPlus from "lucide-react-native/icons/user-plus";
import { useState } from "react";
import { View } from "react-native";

import { PersonRow } from "@/account/PersonRow";
import { useTranslation } from "@/backend/i18n";
import { searchPeople } from "@/people/profiles";
import { Button } from "@/ui/Button";
import { EmptyNote } from "@/ui/EmptyNote";
import { ErrorText } from "@/ui/ErrorText";
import { useDebounced, useLoad } from "@/ui/hooks";
import { IconButton } from "@/ui/IconButton";
import { LoadingOrError } from "@/ui/LoadingOrError";
import { TextField } from "@/ui/TextField";

import { createClubInvitation } from "../membership";
import { ManageSection } from "./ManageSection";
import type { ClubSettingsPartProps } from "./useClubChanges";

/** Shorter names are looked for only when asked. */
const INVITE_SEARCH_MIN_LENGTH = 3;
const INVITE_SEARCH_DELAY_MS = 350;

/** Finds people by name and asks them in. */
export function PersonInvitations({ club, page }: ClubSettingsPartProps) {
  const { t } = useTranslation();
  const search = useInviteeSearch();
  const [invitedIds, setInvitedIds] = useState<readonly string[]>([]);
  const people = search.people?.filter(
    ({ id }) => id !== club.userId && !page.members.some((member) => member.user_id === id),
  );

  async function invite(personId: string) {
    const send = () => createClubInvitation(page.club.id, personId);
    if (await club.change(personId, send, false)) setInvitedIds((ids) => [...ids, personId]);
  }

  return (
    <ManageSection title={t("clubs.invitePeople")}>
      <TextField
        label={t("clubs.inviteSearchLabel")}
        placeholder={t("clubs.inviteSearchPlaceholder")}
        value={search.text}
        onChangeText={search.setText}
        maxLength={100}
        autoCorrect={false}
        autoCapitalize="none"
        returnKeyType="search"
        onSubmitEditing={search.submit}
        accessory={
          <IconButton
            icon={Search}
            label={t("clubs.inviteSearch")}
            onPress={search.submit}
            loading={search.isSearching}
            disabled={search.typed === ""}
            isPlain
          />
        }
      />
      {search.error && <LoadingOrError error={search.error} onRetry={search.retry} />}
      {people?.length === 0 && search.isSettled && (
        <EmptyNote>{t("clubs.inviteSearchEmpty")}</EmptyNote>
      )}
      {people?.map((person) => {
        const isInvited = invitedIds.includes(person.id);
        const label = t(isInvited ? "clubs.invitationSent" : "clubs.sendInvitation");
        return (
          <View key={person.id}>
            <PersonRow
              person={person}
              actions={
                <Button
                  label={label}
                  accessibilityLabel={`${label}: @${person.username}`}
                  icon={UserPlus}
                  size="small"
                  variant={isInvited ? "secondary" : "primary"}
                  loading={club.isSaving(person.id)}
                  disabled={isInvited || club.isBusy}
                  onPress={() => void invite(person.id)}
                />
              }
            />
            <ErrorText message={club.errorOf(person.id)} />
          </View>
        );
      })}
    </ManageSection>
  );
}

function useInviteeSearch() {
  const { t } = useTranslation();
  const [text, setText] = useState("");
  const [submitted, setSubmitted] = useState("");
  const typed = text.trim().replace(/^@/, "").trim();
  const settled = useDebounced(typed, INVITE_SEARCH_DELAY_MS);
  const isLongEnough = Math.min(typed.length, settled.length) >= INVITE_SEARCH_MIN_LENGTH;
  const query = typed === submitted ? typed : isLongEnough ? settled : "";
  const { data, error, isLoading, reload } = useLoad(
    async () => (query === "" ? null : searchPeople(query)),
    [query],
    { fallback: t("clubs.invitationFailed") },
  );

  // Those found before stay until the next answer: what stands below would jump with each letter.
  const [lastPeople, setLastPeople] = useState(data);
  if (data !== undefined && data !== lastPeople) setLastPeople(data);

  return {
    text,
    setText,
    typed,
    submit: () => setSubmitted(typed),
    people: lastPeople,
    /** Those people are what was found for the text in the field. */
    isSettled: typed === query && data !== undefined,
    isSearching: isLoading && query !== "",
    error: isLoading ? null : error,
    retry: () => void reload(),
  };
}
