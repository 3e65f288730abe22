import Pencil from "lucide-react-native/icons/pencil";
import Trash2 from "lucide-react-native/icons/trash-2";
import { useState } from "react";
import { useTranslation } from "react-i18next";
import { StyleSheet, View } from "react-native";

import { joinParts } from "@/backend/text";
import type { CopyCoverState } from "@/contributions/copyCovers";
import { OwnedCopyForm } from "@/contributions/OwnedCopyForm";
import { type OwnedCopy, removeOwnedCopy } from "@/library/copies";
import { BookCover } from "@/ui/BookCover";
import { Button } from "@/ui/Button";
import { ButtonRow } from "@/ui/ButtonRow";
import { ErrorText } from "@/ui/ErrorText";
import { useAction } from "@/ui/hooks";
import { IconButton } from "@/ui/IconButton";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { useTheme } from "@/ui/useTheme";

interface CollectionSectionProps {
  workId: string;
  copies: readonly OwnedCopy[];
  /** Null as long as it isn't known which covers the copies have. */
  coverStates: readonly CopyCoverState[] | null;
  coverError: string | null;
  onAddCopy: () => void;
  isAddingCopy: boolean;
  onChanged: () => void;
}

/** The reader's copies of the book. */
export function CollectionSection(props: CollectionSectionProps) {
  const { copies, coverStates, onChanged } = props;
  const { t } = useTranslation();
  const { border } = useTheme();
  const [editingId, setEditingId] = useState<string | null>(null);
  const [removingId, setRemovingId] = useState<string | null>(null);
  const remove = useAction(async (copyId: string) => {
    await removeOwnedCopy(copyId);
    setRemovingId(null);
    onChanged();
  });

  const renderCopy = (copy: OwnedCopy) => {
    const coverState = coverStates?.find(({ id }) => id === copy.id);
    if (copy.id === editingId) {
      return (
        <OwnedCopyForm
          workId={props.workId}
          copy={copy}
          coverState={coverState}
          onSaved={() => {
            setEditingId(null);
            onChanged();
          }}
          onCancel={() => setEditingId(null)}
        />
      );
    }
    if (copy.id === removingId) {
      return (
        <View aria-live="polite" style={styles.question}>
          <ThemedText>{t("book.removeCopyConfirm")}</ThemedText>
          <ButtonRow>
            <Button
              label={t("book.removeCopyYes")}
              size="small"
              onPress={() => void remove.run(copy.id)}
              loading={remove.isBusy}
            />
            <Button
              label={t("book.cancel")}
              variant="secondary"
              size="small"
              onPress={() => setRemovingId(null)}
              disabled={remove.isBusy}
            />
          </ButtonRow>
        </View>
      );
    }
    return (
      <CopyRow
        copy={copy}
        coverUrl={coverStates && (coverState?.coverUrl ?? "")}
        onEdit={() => {
          setRemovingId(null);
          setEditingId(copy.id);
        }}
        onRemove={() => setRemovingId(copy.id)}
      />
    );
  };

  return (
    <>
      {copies.map((copy) => (
        <View key={copy.id} style={[styles.copy, { borderColor: border }]}>
          {renderCopy(copy)}
        </View>
      ))}
      <ErrorText message={remove.error ?? props.coverError} />
      <Button
        label={t(copies.length > 0 ? "book.addAnother" : "book.add")}
        variant="secondary"
        size="small"
        onPress={() => {
          setEditingId(null);
          setRemovingId(null);
          props.onAddCopy();
        }}
        loading={props.isAddingCopy}
      />
    </>
  );
}

interface CopyRowProps {
  copy: OwnedCopy;
  /** Null when it isn't known, empty when the copy shows none. */
  coverUrl: string | null;
  onEdit: () => void;
  onRemove: () => void;
}

function CopyRow({ copy, coverUrl, onEdit, onRemove }: CopyRowProps) {
  const { t } = useTranslation();
  const signed = t("book.copyDetailsSigned");
  const details = joinParts(
    copy.format && t(`book.format.${copy.format}`),
    copy.edition?.publisher,
    copy.edition?.publishedYear?.toString(),
    copy.editionNote,
    copy.isSigned && (copy.signedNote ? `${signed}: ${copy.signedNote}` : signed),
  );
  return (
    <>
      <View style={styles.row}>
        {coverUrl !== null && (
          <BookCover url={coverUrl} title={t("book.covers.title")} width={48} />
        )}
        <ThemedText type="small" style={styles.details}>
          {details || t("book.collectionTitle")}
        </ThemedText>
        <View style={styles.buttons}>
          <IconButton icon={Pencil} label={t("book.editCopy")} onPress={onEdit} isPlain />
          <IconButton icon={Trash2} label={t("book.removeCopy")} onPress={onRemove} isPlain />
        </View>
      </View>
      {copy.notes && (
        <ThemedText type="small" themeColor="textSecondary">
          {copy.notes}
        </ThemedText>
      )}
    </>
  );
}

const styles = StyleSheet.create({
  copy: { borderWidth: 1, borderRadius: Spacing.two, padding: Spacing.three, gap: Spacing.two },
  question: { gap: Spacing.two },
  row: { flexDirection: "row", alignItems: "center", gap: Spacing.three },
  details: { flex: 1 },
  buttons: { flexDirection: "row", marginRight: -Spacing.two },
});
