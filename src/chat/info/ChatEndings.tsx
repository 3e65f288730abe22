import Ban from "lucide-react-native/icons/ban";
import Flag from "lucide-react-native/icons/flag";
import LogOut from "lucide-react-native/icons/log-out";
import { useState } from "react";

import { nameOrUsername, type Person } from "@/account/person";
import { useTranslation } from "@/backend/i18n";
import { reportUser } from "@/people/relationships";
import { block } from "@/safety/blocks";
import { ReportMenu } from "@/safety/ReportMenu";
import { Button } from "@/ui/Button";
import { ConfirmMenu } from "@/ui/ConfirmMenu";
import { useAction } from "@/ui/hooks";
import { PoliteNote } from "@/ui/PoliteNote";

import { notifyChatStateChanged } from "../changes";
import { leaveConversation } from "../conversations";

interface LeaveGroupProps {
  conversationId: string;
  /** The reader is out of the chat. */
  onOver: () => void;
}

export function LeaveGroup({ conversationId, onOver }: LeaveGroupProps) {
  const { t } = useTranslation();
  const [isAsking, setIsAsking] = useState(false);
  const leaving = useAction(async () => {
    await leaveConversation(conversationId);
    notifyChatStateChanged();
    setIsAsking(false);
    onOver();
  });

  return (
    <>
      <Button
        label={t("chat.info.leave")}
        icon={LogOut}
        variant="secondary"
        onPress={() => {
          leaving.clearError();
          setIsAsking(true);
        }}
      />
      <ConfirmMenu
        visible={isAsking}
        title={t("chat.info.leaveConfirm")}
        confirmLabel={t("chat.info.leave")}
        confirmIcon={LogOut}
        onConfirm={() => void leaving.run()}
        onClose={() => setIsAsking(false)}
        isBusy={leaving.isBusy}
        error={leaving.error}
      />
    </>
  );
}

interface PersonSafetyProps {
  person: Person;
  /** They are blocked, which ends the chat. */
  onOver: () => void;
}

/** Against somebody who bothers the reader: a report, a block, or both. */
export function PersonSafety({ person, onOver }: PersonSafetyProps) {
  const { t } = useTranslation();
  const [step, setStep] = useState<"report" | "offerBlock" | "block" | null>(null);
  const [isReported, setIsReported] = useState(false);
  const name = nameOrUsername(person);
  const close = () => setStep(null);
  const blocking = useAction(async () => {
    await block(person.id);
    notifyChatStateChanged();
    close();
    onOver();
  });
  const isOffer = step === "offerBlock";

  return (
    <>
      <PoliteNote>{isReported ? t("chat.conversation.reported") : null}</PoliteNote>
      <Button
        label={t("chat.info.report", { name })}
        icon={Flag}
        variant="secondary"
        onPress={() => setStep("report")}
      />
      <Button
        label={t("chat.info.block", { name })}
        icon={Ban}
        variant="secondary"
        onPress={() => {
          blocking.clearError();
          setStep("block");
        }}
      />
      {step === "report" && (
        <ReportMenu
          reasonsTitle={t("chat.conversation.reportPersonTitle", { name })}
          onReport={(reason) => reportUser(person.id, reason, "")}
          onSent={() => {
            setIsReported(true);
            blocking.clearError();
            setStep("offerBlock");
          }}
          onClose={close}
        />
      )}
      <ConfirmMenu
        visible={isOffer || step === "block"}
        title={t(isOffer ? "safety.report.offerBlock" : "chat.info.blockConfirm", { name })}
        confirmLabel={t("chat.info.block", { name })}
        confirmIcon={Ban}
        cancelLabel={isOffer ? t("safety.report.notNow") : undefined}
        onConfirm={() => void blocking.run()}
        onClose={close}
        isBusy={blocking.isBusy}
        error={blocking.error}
      />
    </>
  );
}
