import { useState } from "react";
import { StyleSheet, View } from "react-native";

import { PersonRow } from "@/account/PersonRow";
import { useTranslation } from "@/backend/i18n";
import { EmptyNote } from "@/ui/EmptyNote";
import { useDebounced, useLoad } from "@/ui/hooks";
import { LoadingOrError } from "@/ui/LoadingOrError";
import { SearchField } from "@/ui/SearchField";
import { ThemedText } from "@/ui/ThemedText";

import { ClubFriendSuggestions } from "./ClubFriendSuggestions";
import { type FriendLink, FriendLinkTools } from "./FriendLinkTools";
import { searchPeople } from "./profiles";

interface FindPeopleProps {
  /** The friend link that the reader opened. */
  friendLink?: FriendLink;
}

/** Where readers find each other: by name, by link or code, or through their clubs. */
export function FindPeople({ friendLink }: FindPeopleProps) {
  const { t } = useTranslation();
  const [text, setText] = useState("");
  const query = text.replace(/^@/, "").trim();

  return (
    <>
      <FriendLinkTools friendLink={friendLink} />
      <SearchField
        label={t("clubs.people.searchLabel")}
        placeholder={t("clubs.people.searchPlaceholder")}
        value={text}
        onChange={setText}
        clearLabel={t("library.shelfSearch.clear")}
        maxLength={100}
      />
      {query ? (
        <FoundPeople query={query} />
      ) : (
        <>
          <ThemedText type="small" themeColor="textSecondary">
            {t("clubs.people.prompt")}
          </ThemedText>
          <ClubFriendSuggestions />
        </>
      )}
    </>
  );
}

function FoundPeople({ query }: { query: string }) {
  const { t } = useTranslation();
  const askedQuery = useDebounced(query, 300);
  const {
    data: people,
    error,
    reload,
  } = useLoad(() => searchPeople(askedQuery), [askedQuery], {
    fallback: t("clubs.people.searchFailed"),
  });

  const isNobody = people?.length === 0;

  return (
    <>
      {!people && <LoadingOrError error={error} onRetry={reload} />}
      <View aria-live="polite" style={!isNobody && styles.silent}>
        {isNobody && <EmptyNote>{t("clubs.people.empty")}</EmptyNote>}
      </View>
      {people?.map((person) => (
        <PersonRow key={person.id} person={person} />
      ))}
    </>
  );
}

const styles = StyleSheet.create({
  // Takes no room between the others.
  silent: { position: "absolute" },
});
