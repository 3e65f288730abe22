import { useTranslation } from "@/backend/i18n";
import { Button } from "@/ui/Button";
import { DialogSheet } from "@/ui/DialogSheet";
import { TextField } from "@/ui/TextField";
import { useForm } from "@/ui/useForm";

const REASON_LENGTH = 250;

interface ModerationSheetProps {
  /** Of the nomination. The reason that was typed for it stays until it is saved. */
  id: string;
  /** Of the nominated book. */
  title: string;
  /** "Hide candidate" */
  actionLabel: string;
  onSave: (reason: string) => Promise<void>;
  onClose: () => void;
}

/** Asks staff why they set a nomination aside, or take it back. */
export function ModerationSheet({ id, title, actionLabel, onSave, onClose }: ModerationSheetProps) {
  const { t } = useTranslation();
  const form = useForm({
    key: `moderation ${id}`,
    initial: { reason: "" },
    async send({ values }) {
      const text = values.reason.trim();
      if (!text) throw new Error(t("clubs.picks.moderationReasonInvalid"));
      await onSave(text);
    },
    onSent: onClose,
  });
  const close = () => {
    form.clearError();
    onClose();
  };

  return (
    <DialogSheet
      visible
      title={title}
      onClose={close}
      isBusy={form.isBusy}
      footer={
        <>
          <Button
            label={t("common.cancel")}
            variant="secondary"
            disabled={form.isBusy}
            onPress={close}
          />
          <Button label={actionLabel} loading={form.isBusy} onPress={form.submit} />
        </>
      }
    >
      <TextField
        label={t("clubs.picks.moderationReason")}
        {...form.field("reason")}
        maxLength={REASON_LENGTH}
        helperText={form.error}
        helperTone="danger"
        multiline
        autoFocus
      />
    </DialogSheet>
  );
}
