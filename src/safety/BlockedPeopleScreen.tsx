import type { Person } from "@/account/person";
import { PersonRow } from "@/account/PersonRow";
import { useTranslation } from "@/backend/i18n";
import { Button } from "@/ui/Button";
import { EmptyNote } from "@/ui/EmptyNote";
import { ErrorText } from "@/ui/ErrorText";
import { useAction, useLoad } from "@/ui/hooks";
import { LoadingOrError } from "@/ui/LoadingOrError";
import { PageList } from "@/ui/PageList";
import { Screen } from "@/ui/Screen";

import { getBlockedPeople, unblock } from "./blocks";

export function BlockedPeopleScreen() {
  const { t } = useTranslation();
  const { data: people, error, reload, update } = useLoad(getBlockedPeople, []);

  return (
    <Screen scroll={false}>
      {people ? (
        <PageList
          data={people}
          keyExtractor={(person) => person.id}
          renderItem={({ item }) => (
            <BlockedPersonRow
              person={item}
              onUnblocked={() => update((rest) => rest.filter(({ id }) => id !== item.id))}
            />
          )}
          ListEmptyComponent={<EmptyNote>{t("blocked.empty")}</EmptyNote>}
        />
      ) : (
        <LoadingOrError error={error} onRetry={reload} />
      )}
    </Screen>
  );
}

interface BlockedPersonRowProps {
  person: Person;
  onUnblocked: () => void;
}

function BlockedPersonRow({ person, onUnblocked }: BlockedPersonRowProps) {
  const { t } = useTranslation();
  const unblocking = useAction(async () => {
    await unblock(person.id);
    onUnblocked();
  });

  return (
    <>
      <PersonRow
        person={person}
        actions={
          <Button
            label={t("profile.unblock")}
            accessibilityLabel={`${t("profile.unblock")} @${person.username}`}
            variant="secondary"
            size="small"
            loading={unblocking.isBusy}
            onPress={unblocking.run}
          />
        }
      />
      <ErrorText message={unblocking.error} />
    </>
  );
}
