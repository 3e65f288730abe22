import { useState } from "react";

import { useTranslation } from "@/backend/i18n";
import { joinParts } from "@/backend/text";
import { PLAIN_WISHLIST_ENTRY, type WishlistEntry } from "@/library/wishlist";
import { Button } from "@/ui/Button";
import { useUnsavedChanges } from "@/ui/drafts";
import { ErrorText } from "@/ui/ErrorText";
import { useQuickChoice } from "@/ui/hooks";
import { SwitchRow } from "@/ui/SwitchRow";
import { TextField } from "@/ui/TextField";
import { ThemedText } from "@/ui/ThemedText";

import { useBookPage } from "../bookPage";

const EDITION_NOTE_MAX_LENGTH = 200;

/** A saved book: whether its reader wants a copy, and of which edition. */
export function WishlistSection() {
  const { t } = useTranslation();
  const { data, saveWish } = useBookPage();
  const { value: entry, choose, error } = useQuickChoice(data.wishlist, saveWish);

  if (!entry) {
    return (
      <>
        <Button
          label={t("book.addToWishlist")}
          variant="secondary"
          onPress={() => choose(PLAIN_WISHLIST_ENTRY)}
        />
        <ErrorText message={error} />
      </>
    );
  }
  return (
    <>
      <ThemedText themeColor="textSecondary">{t("book.onWishlist")}</ThemedText>
      <SwitchRow
        label={t("book.wantsToOwn")}
        isOn={entry.wantsToOwn}
        onChange={(wantsToOwn) =>
          choose(
            wantsToOwn
              ? { ...entry, wantsToOwn, editionId: entry.editionId ?? data.edition?.id ?? null }
              : PLAIN_WISHLIST_ENTRY,
          )
        }
      />
      {entry.wantsToOwn && <WantedEdition entry={entry} onChange={choose} />}
      <Button
        label={t("book.removeFromWishlist")}
        variant="secondary"
        onPress={() => choose(null)}
      />
      <ErrorText message={error} />
    </>
  );
}

interface WantedEditionProps {
  /** As it is shown; it may still be on its way. */
  entry: WishlistEntry;
  onChange: (entry: WishlistEntry) => void;
}

function WantedEdition({ entry, onChange }: WantedEditionProps) {
  const { t } = useTranslation();
  const { edition, wishlist } = useBookPage().data;
  const [typed, setTyped] = useState<string | null>(null);
  const note = typed ?? entry.editionNote ?? "";
  const editionNote = note.trim() || null;
  // Once saved, the field shows what another device makes of it.
  if (typed !== null && typed === (wishlist?.editionNote ?? "")) setTyped(null);
  useUnsavedChanges(editionNote !== (wishlist?.editionNote || null));

  const details =
    edition &&
    joinParts(
      edition.publisher,
      edition.publishedYear?.toString(),
      edition.isbn13 ?? edition.isbn10,
    );
  return (
    <>
      {entry.editionId && details && (
        <ThemedText type="small" themeColor="textSecondary">
          {t("book.useScannedEdition", { details })}
        </ThemedText>
      )}
      <TextField
        label={t("book.wantedEdition")}
        placeholder={t("book.wantedEditionPlaceholder")}
        value={note}
        onChangeText={setTyped}
        maxLength={EDITION_NOTE_MAX_LENGTH}
      />
      {editionNote !== (entry.editionNote || null) && (
        <Button
          label={t("book.saveWishlist")}
          onPress={() => {
            setTyped(editionNote ?? "");
            onChange({ ...entry, editionNote });
          }}
        />
      )}
    </>
  );
}
