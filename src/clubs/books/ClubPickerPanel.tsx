/*
 * Heads the book picker with a title and feeds it from `useBookPick`, whose result has just the
 * props that the picker takes.
 */
import { View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { ThemedText } from "@/ui/ThemedText";

import { ClubSectionTitle } from "../ClubSectionTitle";
import type { ClubPartProps } from "../clubView";
import { ClubBookPicker } from "./ClubBookPicker";
import { useBookPick } from "./useBookPick";

/** Takes the place of the tabs while staff choose the book that the club reads now. */
export function ClubPickerPanel(part: ClubPartProps) {
  const { t } = useTranslation();
  // The warning about replacing appears only if a book is current now; a club without one has
  // nothing to replace.
  const hasCurrentBook = part.page.books.some(({ status }) => status === "current");
  const pick = useBookPick(part);
  return (
    <>
      <View>
        <ClubSectionTitle title={t("clubs.chooseCurrent")} />
        {hasCurrentBook && (
          <ThemedText themeColor="textSecondary">{t("clubs.replaceWarning")}</ThemedText>
        )}
      </View>
      <ClubBookPicker {...pick} />
    </>
  );
}
