import { useState } from "react";
import { StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { BottomSheet } from "@/ui/BottomSheet";
import { Button } from "@/ui/Button";
import { ChipChoice } from "@/ui/ChipChoice";
import { ChoiceRow } from "@/ui/ChoiceRow";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";

import {
  COLLECTION_STATUSES,
  DEFAULT_LIBRARY_FILTERS,
  getRecentSortName,
  hasStatusFilter,
  type LibraryFilters,
  type LibraryPlace,
} from "../places";
import { LIBRARY_SORTS } from "../shelves";

interface LibraryFilterSheetProps {
  place: LibraryPlace;
  filters: LibraryFilters;
  isOpen: boolean;
  onApply: (filters: LibraryFilters) => void;
  onClose: () => void;
}

/** Chooses the status and the order of the shown books; nothing changes before "Done". */
export function LibraryFilterSheet({ isOpen, ...sheet }: LibraryFilterSheetProps) {
  return isOpen ? <OpenSheet {...sheet} /> : null;
}

function OpenSheet({ place, filters, onApply, onClose }: Omit<LibraryFilterSheetProps, "isOpen">) {
  const { t } = useTranslation();
  const [pending, setPending] = useState(filters);

  function apply() {
    onApply(pending);
    onClose();
  }

  return (
    <BottomSheet
      visible
      title={t("library.filterSheet.title")}
      onClose={onClose}
      footer={
        <>
          <Button
            label={t("common.reset")}
            variant="secondary"
            onPress={() => setPending(DEFAULT_LIBRARY_FILTERS)}
          />
          <Button label={t("library.filterSheet.done")} onPress={apply} />
        </>
      }
    >
      {hasStatusFilter(place) && (
        <View style={styles.section}>
          <ThemedText type="smallBold" themeColor="textSecondary" role="heading" aria-level={3}>
            {t("library.filterSheet.status")}
          </ThemedText>
          <ChipChoice
            label={t("library.filterSheet.status")}
            options={COLLECTION_STATUSES}
            nameOf={(status) => (status ? t(`book.status.${status}`) : t("library.filterAll"))}
            value={pending.status}
            onChange={(status) => setPending({ ...pending, status })}
          />
        </View>
      )}
      <View>
        <ThemedText type="smallBold" themeColor="textSecondary" role="heading" aria-level={3}>
          {t("library.filterSheet.sortBy")}
        </ThemedText>
        <View role="radiogroup" aria-label={t("library.filterSheet.sortBy")}>
          {LIBRARY_SORTS.map((sort, index) => (
            <ChoiceRow
              key={sort}
              label={t(
                `library.filterSheet.sort.${sort === "recent" ? getRecentSortName(place) : sort}`,
              )}
              isSelected={sort === pending.sort}
              isFirst={index === 0}
              onPress={() => setPending({ ...pending, sort })}
            />
          ))}
        </View>
      </View>
    </BottomSheet>
  );
}

const styles = StyleSheet.create({ section: { gap: Spacing.two } });
