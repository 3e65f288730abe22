import { useTranslation } from "@/backend/i18n";
import { Button } from "@/ui/Button";
import { UnsavedChangesProvider } from "@/ui/drafts";
import { ErrorText } from "@/ui/ErrorText";
import { useAction } from "@/ui/hooks";
import { LoadingOrError } from "@/ui/LoadingOrError";

import { useBookPage } from "../bookPage";
import { CopyItem } from "./CopyItem";
import { useCoverDrafts } from "./useCoverDrafts";

/** The reader's copies of the book. */
export function CollectionSection() {
  const { t } = useTranslation();
  const { data, covers, ownership } = useBookPage();
  const add = useAction(ownership.addAnother);
  const drafts = useCoverDrafts(data.copies);
  const loadError = covers.error ?? drafts.error;
  return (
    <UnsavedChangesProvider tracker={ownership.formTracker}>
      {data.copies.map((copy) => (
        <CopyItem key={copy.id} copy={copy} drafts={drafts} />
      ))}
      {loadError && (
        <LoadingOrError
          error={loadError}
          onRetry={() => void Promise.all([covers.reload(), drafts.reload()])}
        />
      )}
      <Button
        label={t(data.copies.length > 0 ? "book.addAnother" : "book.add")}
        variant="secondary"
        size="small"
        onPress={() => void add.run()}
        loading={add.isBusy}
      />
      <ErrorText message={add.error} />
    </UnsavedChangesProvider>
  );
}
