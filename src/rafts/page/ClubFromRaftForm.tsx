import Users from "lucide-react-native/icons/users";
import { useState } from "react";

import { useTranslation } from "@/backend/i18n";
import { isClubNameValid, CLUB_NAME_MAX_LENGTH } from "@/clubs/clubDraft";
import { openClubPage } from "@/navigation/navigation";
import { Button } from "@/ui/Button";
import { Card } from "@/ui/Card";
import { ErrorText } from "@/ui/ErrorText";
import { SectionHeading } from "@/ui/SectionHeading";
import { TextField } from "@/ui/TextField";
import { ThemedText } from "@/ui/ThemedText";
import { useForm } from "@/ui/useForm";

import { defaultClubName, splitInvited } from "../members";
import type { ClubFromRaftResult, SharedRead } from "../records";
import { createClubFromSharedRead } from "../sharedReads";

interface ClubFromRaftFormProps {
  read: SharedRead;
  onClose: () => void;
}

/** Makes a private club of a raft's readers. The raft goes on as it is. */
export function ClubFromRaftForm({ read, onClose }: ClubFromRaftFormProps) {
  const { t } = useTranslation();
  const [result, setResult] = useState<ClubFromRaftResult | null>(null);
  const others = splitInvited(read.members).joined.length - 1;
  const form = useForm({
    key: `club of raft ${read.id}`,
    initial: { name: defaultClubName(read) },
    send: ({ id, values }) => createClubFromSharedRead(id, read.id, values.name),
    onSent: setResult,
  });
  const { name } = form.values;

  if (result) return <NewClub name={name.trim()} result={result} onClose={onClose} />;
  return (
    <Card testID="raft-to-club-form">
      <SectionHeading>{t("sharedReads.toClub.title")}</SectionHeading>
      <ThemedText>
        {others > 0
          ? t("sharedReads.toClub.explain", { book: read.bookTitle, count: others })
          : t("sharedReads.toClub.explainAlone", { book: read.bookTitle })}
      </ThemedText>
      <ThemedText type="small" themeColor="textSecondary">
        {t("sharedReads.toClub.stays")}
      </ThemedText>
      <TextField
        label={t("clubs.name")}
        {...form.field("name")}
        maxLength={CLUB_NAME_MAX_LENGTH}
        // Also brings the form into view: the menu that opens it is there however far one has scrolled.
        autoFocus
        testID="raft-to-club-name"
      />
      <ErrorText message={form.error} />
      <Button
        label={t(others > 0 ? "sharedReads.toClub.createAndInvite" : "sharedReads.toClub.create")}
        icon={Users}
        loading={form.isBusy}
        disabled={!isClubNameValid(name)}
        onPress={form.submit}
        testID="raft-to-club-create"
      />
      <Button
        label={t("common.cancel")}
        variant="ghost"
        disabled={form.isBusy}
        onPress={() => {
          form.clear();
          onClose();
        }}
      />
    </Card>
  );
}

interface NewClubProps {
  name: string;
  result: ClubFromRaftResult;
  onClose: () => void;
}

function NewClub({ name: club, result, onClose }: NewClubProps) {
  const { t } = useTranslation();
  const { clubId, invited, hasBook } = result;
  return (
    <Card testID="raft-to-club-done">
      <ThemedText aria-live="polite">
        {invited > 0
          ? t("sharedReads.toClub.created", { club, count: invited })
          : t("sharedReads.toClub.createdNone", { club })}
      </ThemedText>
      {!hasBook && (
        <ThemedText type="small" themeColor="textSecondary">
          {t("sharedReads.toClub.noBook")}
        </ThemedText>
      )}
      <Button
        label={t("sharedReads.toClub.open")}
        icon={Users}
        onPress={() => openClubPage(clubId)}
        testID="raft-to-club-open"
      />
      <Button label={t("common.close")} variant="ghost" onPress={onClose} />
    </Card>
  );
}
