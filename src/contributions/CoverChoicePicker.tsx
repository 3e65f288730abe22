import { useState } from "react";
import { StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { getEditionCoverPage, getWorkCoverPage } from "@/catalog/editions";
import { Button } from "@/ui/Button";
import { DialogSheet } from "@/ui/DialogSheet";
import { EmptyNote } from "@/ui/EmptyNote";
import { ErrorText } from "@/ui/ErrorText";
import { useAction, useLatest, useLoad, usePagedList } from "@/ui/hooks";
import { LoadingOrError } from "@/ui/LoadingOrError";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";

import { CoverTile } from "./CoverTile";

interface Cover {
  id: string;
  url: string;
}

interface CoverChoicePickerProps {
  workId: string;
  title: string;
  /** The editions of the reader's copies; their covers come first. */
  ownedEditionIds: readonly string[];
  chosenCoverId: string | null;
  shownUrl: string | null;
  /** Null stands for the default cover. */
  onChoose: (coverId: string | null) => Promise<void>;
  onClose: () => void;
}

/** Lets a reader choose which of a book's covers they see. */
export function CoverChoicePicker(props: CoverChoicePickerProps) {
  const { workId, title, ownedEditionIds, chosenCoverId, shownUrl, onClose } = props;
  const { t } = useTranslation();
  const [saving, setSaving] = useState<string | null>(null);
  const { begin } = useLatest();

  const owned = useLoad(async () => {
    const pages = await Promise.all(ownedEditionIds.map((id) => getEditionCoverPage(id)));
    const covers = pages.flatMap((page) => page.items);
    return covers.filter(({ id }, place) => covers.findIndex((cover) => cover.id === id) === place);
  }, [workId, ownedEditionIds]);
  const others = usePagedList(
    async (loaded: readonly Cover[]) => getWorkCoverPage(workId, loaded.at(-1)?.id ?? null),
    (cover) => cover.id,
    [workId],
  );

  const choose = useAction(async (coverId: string | null) => {
    const isStillOpen = begin();
    setSaving(coverId);
    await props.onChoose(coverId);
    if (isStillOpen()) onClose();
  });

  const ownedCovers = owned.data ?? [];
  // They stand below the reader's own, and wait for them: no tile moves under a finger.
  const isOwnedRead = owned.data !== undefined || owned.error !== null;
  const otherCovers = (isOwnedRead ? (others.items ?? []) : []).filter(
    ({ id }) => !ownedCovers.some((cover) => cover.id === id),
  );
  const isLoaded = owned.data !== undefined && others.items !== undefined;
  const loadError = owned.error ?? others.error;

  const renderGroup = (label: string, covers: readonly Cover[], firstNumber: number) => (
    <View style={styles.group}>
      <ThemedText type="smallBold">{label}</ThemedText>
      <View role="radiogroup" aria-label={label} style={styles.tiles}>
        {covers.map(({ id, url }, index) => (
          <CoverTile
            key={id}
            url={url}
            title={title}
            label={t("book.coverChoice.use", { number: firstNumber + index })}
            width={88}
            isCurrent={chosenCoverId ? id === chosenCoverId : url === shownUrl}
            isSaving={choose.isBusy && saving === id}
            disabled={choose.isBusy}
            onPress={() => void choose.run(id)}
          />
        ))}
      </View>
    </View>
  );

  return (
    <DialogSheet
      visible
      title={t("book.coverChoice.title")}
      onClose={onClose}
      isBusy={choose.isBusy}
    >
      {(!isLoaded || loadError) && (
        <LoadingOrError
          error={owned.isLoading || others.isLoading ? null : loadError}
          onRetry={() => void Promise.all([owned.reload(), others.reload()])}
        />
      )}
      {ownedCovers.length > 0 && renderGroup(t("book.coverChoice.yours"), ownedCovers, 1)}
      {otherCovers.length > 0 &&
        renderGroup(
          t(ownedCovers.length > 0 ? "book.coverChoice.others" : "book.coverChoice.all"),
          otherCovers,
          ownedCovers.length + 1,
        )}
      {isLoaded && ownedCovers.length + otherCovers.length === 0 && (
        <EmptyNote>{t("book.coverChoice.empty")}</EmptyNote>
      )}
      {others.hasMore && (
        <Button
          label={t("book.coverChoice.showMore")}
          variant="secondary"
          onPress={others.loadMore}
          loading={others.isLoadingMore}
        />
      )}
      <ErrorText message={others.moreError ?? choose.error} />
      {chosenCoverId && (
        <Button
          label={t("book.coverChoice.useDefault")}
          variant="secondary"
          onPress={() => void choose.run(null)}
          disabled={choose.isBusy}
          loading={choose.isBusy && saving === null}
        />
      )}
    </DialogSheet>
  );
}

const styles = StyleSheet.create({
  group: { gap: Spacing.two },
  tiles: { flexDirection: "row", flexWrap: "wrap", gap: Spacing.two },
});
