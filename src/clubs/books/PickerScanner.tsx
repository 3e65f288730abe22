/*
 * Turns a scanned barcode into a book preview that the parent draws. A scan sets `isbn`, which
 * starts the lookup; its result or error then stays on screen until the reader asks to scan again.
 * The scanner is paused during a lookup and while the parent is busy.
 */
import { type ReactNode, useState } from "react";

import i18n, { useTranslation } from "@/backend/i18n";
import { type IsbnPreview, lookUpIsbn } from "@/catalog/openLibrary";
import { toNotFound } from "@/catalog/scan/importIsbn";
import { IsbnScanner } from "@/catalog/scan/IsbnScanner";
import { Button } from "@/ui/Button";
import { ErrorText } from "@/ui/ErrorText";
import { useLoad } from "@/ui/hooks";
import { ThemedText } from "@/ui/ThemedText";

interface PickerScannerProps {
  /** The book of the last scan is being brought into the club. */
  isBusy: boolean;
  renderBook: (book: IsbnPreview) => ReactNode;
}

/** Finds a book by the barcode on its back. */
export function PickerScanner({ isBusy, renderBook }: PickerScannerProps) {
  const { t } = useTranslation();
  const [isbn, setIsbn] = useState<string | null>(null);
  const [resetKey, setResetKey] = useState(0);
  // Before a scan, the load gives null without asking for anything.
  const lookup = useLoad(async () => (isbn ? lookUpBook(isbn) : null), [isbn, resetKey]);
  // Derived from the lookup, so an answer or an error ends the pause without a flag of its own.
  const isLooking = isbn !== null && !lookup.data && !lookup.error;

  return (
    <>
      <IsbnScanner onScan={setIsbn} isPaused={isBusy || isLooking} resetKey={resetKey} />
      {isLooking && (
        <ThemedText type="small" themeColor="textSecondary" aria-live="polite">
          {t("scan.looking", { isbn })}
        </ThemedText>
      )}
      <ErrorText message={lookup.error} />
      {lookup.data && renderBook(lookup.data)}
      {(lookup.data || lookup.error) && (
        <Button
          label={t("scan.scanAgain")}
          variant="secondary"
          disabled={isBusy}
          onPress={() => {
            setIsbn(null);
            setResetKey((last) => last + 1);
          }}
        />
      )}
    </>
  );
}

/**
 * Fails in two ways, each with its own error: the lookup itself broke, or it worked and found no
 * book.
 */
async function lookUpBook(isbn: string): Promise<IsbnPreview> {
  const preview = await lookUpIsbn(isbn).catch((cause: unknown) => {
    throw new Error(i18n.t("scan.lookupFailed"), { cause });
  });
  if (!preview) throw toNotFound(isbn);
  return preview;
}
