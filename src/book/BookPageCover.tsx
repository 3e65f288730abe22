import { Pressable, StyleSheet } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { saveCoverChoice } from "@/contributions/coverChoice";
import { CoverChoicePicker } from "@/contributions/CoverChoicePicker";
import { BookCover } from "@/ui/BookCover";

import { useBookLayout } from "./bookLayout";
import { useBookPage } from "./bookPage";

/** The cover as this reader sees it, and the way to another one. */
export function BookPageCover() {
  const { t } = useTranslation();
  const { coverWidth } = useBookLayout();
  const { workId, data, title, covers, showSaved, openSheet, setOpenSheet } = useBookPage();
  const { book, copies, coverChoice } = data;
  // Newest first, for the covers that the reader most likely holds in their hands.
  const ownedEditionIds = [...copies].reverse().flatMap((copy) => copy.editionId ?? []);

  return (
    <>
      <Pressable
        role="button"
        aria-label={t("book.coverChoice.change")}
        onPress={() => setOpenSheet("cover")}
        style={({ pressed }) => [styles.cover, pressed && styles.pressed]}
      >
        <BookCover
          url={covers.shownUrl}
          title={title}
          author={book.authors.join(", ")}
          width={coverWidth}
        />
      </Pressable>
      {openSheet === "cover" && (
        <CoverChoicePicker
          workId={workId}
          title={title}
          ownedEditionIds={[...new Set(ownedEditionIds)]}
          chosenCoverId={coverChoice?.coverId ?? null}
          shownUrl={covers.shownUrl}
          onChoose={async (coverId) => {
            await saveCoverChoice(workId, coverId);
            await showSaved();
          }}
          onClose={() => setOpenSheet(null)}
        />
      )}
    </>
  );
}

const styles = StyleSheet.create({
  cover: { alignSelf: "flex-start" },
  pressed: { opacity: 0.7 },
});
