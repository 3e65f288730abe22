import { StyleSheet, useWindowDimensions, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { openBookPage } from "@/navigation/navigation";
import { ClubPicks } from "@/picks/ClubPicks";
import { BottomSheet } from "@/ui/BottomSheet";
import { Button } from "@/ui/Button";
import { EmptyNote } from "@/ui/EmptyNote";
import { ErrorText } from "@/ui/ErrorText";
import { Spacing } from "@/ui/theme";

import { ClubBookPicker } from "../books/ClubBookPicker";
import { UpNextQueue } from "../books/UpNextQueue";
import { useBookPick } from "../books/useBookPick";
import type { useUpNextOrder } from "../books/useUpNextOrder";
import { ClubSectionTitle } from "../ClubSectionTitle";
import type { ClubPartProps } from "../clubView";

interface ManageBooksSheetProps extends ClubPartProps {
  upNext: ReturnType<typeof useUpNextOrder>;
}

/** Where staff put Up next in order and add to it. */
export function ManageBooksSheet({ upNext, ...part }: ManageBooksSheetProps) {
  const { t } = useTranslation();
  const { club, view, show } = part;
  const { height } = useWindowDimensions();
  const pick = useBookPick(part);
  const isPicking = view.picker !== null;
  const isBusy = club.isBusy && !upNext.isSaving;
  const close = () => show({ isManagingBooks: false, picker: null });

  return (
    <BottomSheet
      visible
      title={t(isPicking ? "clubs.addUpcoming" : "clubs.booksTab.manage")}
      onClose={close}
      onBack={isPicking ? pick.onCancel : close}
      // In sight wherever in the list something was moved.
      footer={!isPicking && club.error && <ClubError club={club} />}
    >
      {isPicking ? (
        // As high as its results will be, so that they don't push the field away from the finger.
        <View style={{ minHeight: height * 0.6 }}>
          <ClubBookPicker {...pick} />
        </View>
      ) : (
        <>
          <ClubSectionTitle title={t("clubs.booksTab.upNextOrder")} isInSheet>
            <Button
              label={t("clubs.booksTab.addBook")}
              variant="secondary"
              size="small"
              disabled={isBusy}
              onPress={() => show({ picker: "upcoming" })}
            />
          </ClubSectionTitle>
          {upNext.books.length > 0 ? (
            <UpNextQueue
              books={upNext.books}
              isBusy={isBusy}
              onOpen={({ work_id: workId }) => {
                close();
                openBookPage(workId);
              }}
              onOptions={(book) => show({ optionsBook: book })}
              onMove={upNext.move}
            />
          ) : (
            <EmptyNote>{t("clubs.booksTab.nothingUpNext")}</EmptyNote>
          )}
          <ClubPicks {...part} isManaging />
        </>
      )}
    </BottomSheet>
  );
}

/** The page's own error and its button lie behind the sheet. */
function ClubError({ club }: Pick<ClubPartProps, "club">) {
  const { t } = useTranslation();
  const isOutdated = !club.hasFreshData && !club.isLoading;
  return (
    <View style={styles.line}>
      <ErrorText message={club.error} style={styles.error} />
      {isOutdated && (
        <Button
          label={t("common.retry")}
          variant="secondary"
          size="small"
          onPress={() => void club.refresh()}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  line: { flexDirection: "row", flexWrap: "wrap", alignItems: "center", gap: Spacing.two },
  error: { flex: 1 },
});
