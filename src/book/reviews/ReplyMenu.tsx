import Flag from "lucide-react-native/icons/flag";
import Pencil from "lucide-react-native/icons/pencil";
import Trash from "lucide-react-native/icons/trash-2";
import { useState } from "react";

import { useTranslation } from "@/backend/i18n";
import { ReportMenu } from "@/safety/ReportMenu";
import { submitReport } from "@/safety/reports";
import { ActionMenu, type MenuAction } from "@/ui/ActionMenu";
import { ConfirmMenu } from "@/ui/ConfirmMenu";
import { useAction } from "@/ui/hooks";

import { deleteReviewReply, type ReviewReply } from "./bookReviews";
import { useReplyWriterName } from "./useReplyWriterName";

interface ReplyMenuProps {
  reply: ReviewReply;
  isMine: boolean;
  canDelete: boolean;
  onEdit: () => void;
  onDeleted: () => void;
  onReported: () => void;
  onClose: () => void;
}

/** What a reader can do with a reply. Drawn only while it is open. */
export function ReplyMenu(props: ReplyMenuProps) {
  const { reply, isMine, canDelete, onClose } = props;
  const { t } = useTranslation();
  const name = useReplyWriterName(reply);
  const [step, setStep] = useState<"options" | "report" | "delete">("options");
  const deletion = useAction(() => deleteReviewReply(reply.id));

  if (step === "report") {
    return (
      <ReportMenu
        reasonsTitle={t("book.reviews.reportReplyTitle")}
        onReport={(reason) => submitReport("review_reply", reply.id, reason)}
        onClose={onClose}
        onSent={props.onReported}
      />
    );
  }
  if (step === "delete") {
    return (
      <ConfirmMenu
        visible
        title={t("book.reviews.deleteReplyConfirm")}
        confirmLabel={t("book.reviews.deleteReply")}
        confirmIcon={Trash}
        onConfirm={async () => {
          if (await deletion.run()) props.onDeleted();
        }}
        onClose={onClose}
        isBusy={deletion.isBusy}
        error={deletion.error}
      />
    );
  }

  const actions: MenuAction[] = [
    isMine
      ? { label: t("book.reviews.editReply"), icon: Pencil, onPress: props.onEdit }
      : { label: t("book.reviews.reportReply"), icon: Flag, onPress: () => setStep("report") },
  ];
  if (canDelete) {
    actions.push({
      label: t("book.reviews.deleteReply"),
      icon: Trash,
      isDestructive: true,
      onPress: () => setStep("delete"),
    });
  }
  return (
    <ActionMenu
      visible
      title={t("book.reviews.replyOptions", { name })}
      actions={actions}
      onClose={onClose}
    />
  );
}
