import { useLocalSearchParams } from "expo-router";
import { useTranslation } from "react-i18next";

import { Screen } from "@/ui/Screen";
import { TabHeader } from "@/ui/TabHeader";

import { FindPeople } from "./FindPeople";

/** The Clubs tab as long as it has nothing but people. */
export function PeopleScreen() {
  const { t } = useTranslation();
  const { friend } = useLocalSearchParams<{ friend?: string }>();
  return (
    <Screen>
      <TabHeader title={t("clubs.people.title")} />
      <FindPeople friendCode={friend} />
    </Screen>
  );
}
