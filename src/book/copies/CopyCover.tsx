import { useTranslation } from "@/backend/i18n";
import { CoverSubmissionForm } from "@/contributions/CoverSubmissionForm";
import type { OwnedCopy } from "@/library/copies";
import { Button } from "@/ui/Button";
import { ThemedText } from "@/ui/ThemedText";

import { useBookPage } from "../bookPage";
import type { useCoverDrafts } from "./useCoverDrafts";

interface CopyCoverProps {
  copy: OwnedCopy;
  drafts: ReturnType<typeof useCoverDrafts>;
  isOpen: boolean;
  onOpen: () => void;
  onClose: () => void;
}

/** The way from a copy in the reader's hands to a cover in the catalog. */
export function CopyCover({ copy, drafts, isOpen, onOpen, onClose }: CopyCoverProps) {
  const { t } = useTranslation();
  const { showSaved } = useBookPage();
  const draft = drafts.data?.[copy.id];

  if (draft?.status === "pending") {
    return (
      <ThemedText type="small" themeColor="textSecondary">
        {t("book.covers.pending")}
      </ThemedText>
    );
  }
  if (!isOpen) {
    return (
      <Button
        label={t("book.covers.submit")}
        variant="secondary"
        size="small"
        onPress={onOpen}
        disabled={draft === undefined || drafts.error !== null}
      />
    );
  }
  return (
    <CoverSubmissionForm
      copyId={copy.id}
      initialDraft={draft ?? null}
      onSubmitted={() => {
        void drafts.reload();
        void showSaved();
      }}
      onCancel={() => {
        onClose();
        void drafts.reload();
      }}
    />
  );
}
