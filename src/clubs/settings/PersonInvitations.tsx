import Search from "lucide-react-native/icons/search";
import UserPlus from "lucide-react-native/icons/user-plus";
import { useState } from "react";
import { useTranslation } from "react-i18next";

import { PersonRow } from "@/people/PersonRow";
import { searchPeople } from "@/people/profiles";
import { Button } from "@/ui/Button";
import { EmptyNote } from "@/ui/EmptyNote";
import { useDebounced, useLoad } from "@/ui/hooks";
import { IconButton } from "@/ui/IconButton";
import { LoadingOrError } from "@/ui/LoadingOrError";
import { TextField } from "@/ui/TextField";

import { createClubInvitation } from "../membership";
import { ManageSection } from "./ManageSection";
import type { ClubSettingsPartProps } from "./parts";

const SEARCH_MIN_LENGTH = 3;
const SEARCH_DELAY_MS = 350;

/** Finds people by name and asks them in. */
export function PersonInvitations({ clubId, club, page }: ClubSettingsPartProps) {
  const { t } = useTranslation();
  const [text, setText] = useState("");
  const [sentQuery, setSentQuery] = useState("");
  const [invitedIds, setInvitedIds] = useState<readonly string[]>([]);
  const [invitingId, setInvitingId] = useState<string | null>(null);

  const typed = text.replace(/^@/, "").trim();
  const settled = useDebounced(typed, SEARCH_DELAY_MS);
  // Short names are looked for only when asked.
  const isWanted = typed === sentQuery || (typed === settled && typed.length >= SEARCH_MIN_LENGTH);
  const query = isWanted ? typed : "";
  const search = useLoad(async () => (query ? searchPeople(query) : []), [query], {
    fallback: t("clubs.invitationFailed"),
  });
  const found = search.data?.filter(
    ({ id }) => id !== club.userId && !page.members.some((member) => member.user_id === id),
  );

  async function invite(personId: string) {
    setInvitingId(personId);
    const isSent = await club.run(() => createClubInvitation(clubId, personId), false);
    if (isSent) setInvitedIds((ids) => [...ids, personId]);
    setInvitingId(null);
  }

  return (
    <ManageSection title={t("clubs.invitePeople")}>
      <TextField
        label={t("clubs.inviteSearchLabel")}
        placeholder={t("clubs.inviteSearchPlaceholder")}
        value={text}
        onChangeText={setText}
        maxLength={100}
        autoCorrect={false}
        autoCapitalize="none"
        returnKeyType="search"
        onSubmitEditing={() => setSentQuery(typed)}
        accessory={
          <IconButton
            icon={Search}
            label={t("clubs.inviteSearch")}
            onPress={() => setSentQuery(typed)}
            loading={query !== "" && search.isLoading}
            disabled={typed === ""}
            isPlain
          />
        }
      />
      {search.error && <LoadingOrError error={search.error} onRetry={() => void search.reload()} />}
      {query !== "" && found?.length === 0 && <EmptyNote>{t("clubs.inviteSearchEmpty")}</EmptyNote>}
      {found?.map((person) => {
        const isInvited = invitedIds.includes(person.id);
        const label = t(isInvited ? "clubs.invitationSent" : "clubs.sendInvitation");
        return (
          <PersonRow
            key={person.id}
            person={person}
            actions={
              <Button
                label={label}
                accessibilityLabel={`${label}: @${person.username}`}
                icon={UserPlus}
                size="small"
                variant={isInvited ? "secondary" : "primary"}
                loading={invitingId === person.id}
                disabled={isInvited || club.isBusy}
                onPress={() => void invite(person.id)}
              />
            }
          />
        );
      })}
    </ManageSection>
  );
}
