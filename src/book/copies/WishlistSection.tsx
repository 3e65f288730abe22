import { useState } from "react";
import { useTranslation } from "react-i18next";

import type { WishlistEntry } from "@/library/wishlist";
import { Button } from "@/ui/Button";
import { useUnsavedChanges } from "@/ui/drafts";
import { SwitchRow } from "@/ui/SwitchRow";
import { TextField } from "@/ui/TextField";
import { ThemedText } from "@/ui/ThemedText";

const EDITION_NOTE_MAX_LENGTH = 200;

interface WishlistSectionProps {
  entry: WishlistEntry | null;
  /** The edition that the page was opened for, and how to tell it from others. */
  scannedEditionId: string | null;
  scannedEditionDetails: string | null;
  /** Null takes the book off the saved ones. */
  onChange: (entry: WishlistEntry | null) => void;
}

/** A saved book: whether its reader wants a copy, and of which edition. */
export function WishlistSection(props: WishlistSectionProps) {
  const { entry, scannedEditionId, scannedEditionDetails, onChange } = props;
  const { t } = useTranslation();
  const [note, setNote] = useState(entry?.editionNote ?? "");
  const editionNote = note.trim() || null;
  const isNoteChanged =
    entry !== null && entry.wantsToOwn && editionNote !== (entry.editionNote || null);
  useUnsavedChanges(isNoteChanged);

  if (!entry) {
    const plain = { wantsToOwn: false, editionId: null, editionNote: null };
    return (
      <Button label={t("book.addToWishlist")} variant="secondary" onPress={() => onChange(plain)} />
    );
  }
  return (
    <>
      <ThemedText themeColor="textSecondary">{t("book.onWishlist")}</ThemedText>
      <SwitchRow
        label={t("book.wantsToOwn")}
        isOn={entry.wantsToOwn}
        onChange={(wantsToOwn) =>
          onChange({
            wantsToOwn,
            editionId: wantsToOwn ? (entry.editionId ?? scannedEditionId) : null,
            editionNote: wantsToOwn ? editionNote : null,
          })
        }
      />
      {entry.wantsToOwn && (
        <>
          {entry.editionId && scannedEditionDetails && (
            <ThemedText type="small" themeColor="textSecondary">
              {t("book.useScannedEdition", { details: scannedEditionDetails })}
            </ThemedText>
          )}
          <TextField
            label={t("book.wantedEdition")}
            placeholder={t("book.wantedEditionPlaceholder")}
            value={note}
            onChangeText={setNote}
            maxLength={EDITION_NOTE_MAX_LENGTH}
          />
          {isNoteChanged && (
            <Button
              label={t("book.saveWishlist")}
              onPress={() => onChange({ ...entry, editionNote })}
            />
          )}
        </>
      )}
      <Button
        label={t("book.removeFromWishlist")}
        variant="secondary"
        onPress={() => onChange(null)}
      />
    </>
  );
}
