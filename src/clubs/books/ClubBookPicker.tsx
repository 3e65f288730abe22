import ScanBarcode from "lucide-react-native/icons/scan-barcode";
import Search from "lucide-react-native/icons/search";
import X from "lucide-react-native/icons/x";
import { useState } from "react";
import { StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import type { BookSearchRowProps } from "@/catalog/BookSearchRow";
import { IsbndbSearch } from "@/catalog/IsbndbSearch";
import type { OutsideSearchOutcome } from "@/catalog/missingSearch";
import { useCanScan } from "@/catalog/scan/ScannerCamera";
import { Button } from "@/ui/Button";
import { ButtonRow } from "@/ui/ButtonRow";
import { ErrorText } from "@/ui/ErrorText";
import { TextField } from "@/ui/TextField";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";

import type { ClubBookChoice } from "./pickedBook";
import { type PickerBook, PickerRow } from "./PickerRow";
import { PickerScanner } from "./PickerScanner";
import { usePickerSearch } from "./usePickerSearch";

/** Stands for any book of the missing-book service, whose rows know nothing of the club. */
const ISBNDB = "isbndb";

export interface ClubBookPickerProps {
  /** The chosen book is being brought into the club. */
  isBusy: boolean;
  /** Why that failed. */
  error: string | null;
  /** Captions of the books that can't be chosen, by their work. */
  listedBooks: ReadonlyMap<string, string>;
  /** Also for books that neither source knows. */
  canSearchIsbndb?: boolean;
  onSelect: (choice: ClubBookChoice, book: PickerBook) => void;
  onCancel: () => void;
}

/** Where staff search or scan a book for their club. It changes nothing by itself. */
export function ClubBookPicker(props: ClubBookPickerProps) {
  const { isBusy, error, listedBooks, canSearchIsbndb = true, onSelect, onCancel } = props;
  const { t } = useTranslation();
  const canScan = useCanScan();
  const [isScanning, setIsScanning] = useState(false);
  const [chosenId, setChosenId] = useState<string | null>(null);
  const { query, outcome, isSearching, ...searching } = usePickerSearch();

  function choose(id: string, choice: ClubBookChoice, book: PickerBook) {
    setChosenId(id);
    onSelect(choice, book);
  }
  const rowProps = (id: string, choice: ClubBookChoice, book: PickerBook) => ({
    book,
    isDisabled: isBusy,
    isChosen: isBusy && id === chosenId,
    error: id === chosenId ? error : null,
    onPress: () => choose(id, choice, book),
  });

  return (
    <View style={styles.picker}>
      <TextField
        label={t("clubs.search")}
        hideLabel
        placeholder={t("discover.searchPlaceholder")}
        icon={Search}
        value={query}
        onChangeText={searching.changeQuery}
        onSubmitEditing={searching.search}
        readOnly={isBusy}
        returnKeyType="search"
        autoCorrect={false}
        autoFocus
      />
      <ButtonRow>
        <Button
          label={t("clubs.searchAction")}
          icon={Search}
          size="small"
          loading={isSearching}
          disabled={!query.trim() || isBusy}
          onPress={searching.search}
        />
        {canScan && (
          <Button
            label={t(isScanning ? "clubs.closeScanner" : "clubs.scanAction")}
            icon={isScanning ? X : ScanBarcode}
            variant="secondary"
            size="small"
            disabled={isBusy}
            onPress={() => setIsScanning(!isScanning)}
          />
        )}
      </ButtonRow>
      {isScanning && (
        <PickerScanner
          isBusy={isBusy}
          renderBook={(book) => (
            <PickerRow
              caption={t("clubs.scannedResult")}
              {...rowProps(book.isbn, { isbn: book.isbn }, book)}
            />
          )}
        />
      )}
      {outcome?.catalog?.map((book) => (
        <PickerRow
          key={book.workId}
          caption={listedBooks.get(book.workId)}
          {...rowProps(book.workId, { workId: book.workId }, book)}
          isDisabled={isBusy || listedBooks.has(book.workId)}
        />
      ))}
      {outcome?.openLibrary?.map((book) => (
        <PickerRow
          key={book.openLibraryWorkId}
          {...rowProps(book.openLibraryWorkId, { openLibraryWorkId: book.openLibraryWorkId }, book)}
        />
      ))}
      {/* Below the books: it may come long after them, and would push them away from the finger. */}
      {!isSearching && outcome && <SearchNote outcome={outcome} />}
      {canSearchIsbndb && !isSearching && outcome && (
        <>
          <IsbndbSearch
            query={query}
            BookRow={IsbndbRow}
            picker={{
              onPicked: (workId, book) => choose(ISBNDB, { workId }, book),
              confirmMessage: (title) => t("clubs.isbndb.confirm", { title }),
              confirmLabel: t("clubs.isbndb.use"),
              goneMessage: t("clubs.isbndb.gone"),
            }}
          />
          <ErrorText message={chosenId === ISBNDB ? error : null} />
        </>
      )}
      <Button label={t("common.cancel")} variant="secondary" disabled={isBusy} onPress={onCancel} />
    </View>
  );
}

function IsbndbRow({ book, isOpening, onPress }: BookSearchRowProps) {
  return <PickerRow book={book} isChosen={isOpening} onPress={onPress} />;
}

/** What the rows don't tell of a search that has ended. */
function SearchNote({ outcome }: { outcome: OutsideSearchOutcome }) {
  const { t } = useTranslation();
  const { catalog, openLibrary, hasCatalogFailed, isOpenLibraryDown } = outcome;
  if (hasCatalogFailed && openLibrary?.length === 0) {
    return <ErrorText message={t("discover.searchFailed")} />;
  }
  if (isOpenLibraryDown) return <ErrorText message={t("discover.openLibraryFailed")} />;
  if (catalog?.length || openLibrary?.length) return null;
  return (
    <View role="status">
      <ThemedText themeColor="textSecondary">{t("clubs.noResults")}</ThemedText>
    </View>
  );
}

const styles = StyleSheet.create({ picker: { gap: Spacing.three } });
