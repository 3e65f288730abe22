import Users from "lucide-react-native/icons/users";
import { useState } from "react";
import { useTranslation } from "react-i18next";

import { isClubNameValid, CLUB_NAME_MAX_LENGTH } from "@/clubs/clubDraft";
import { openPage } from "@/navigation/navigation";
import { Button } from "@/ui/Button";
import { Card } from "@/ui/Card";
import { ErrorText } from "@/ui/ErrorText";
import { useAction } from "@/ui/hooks";
import { SectionHeading } from "@/ui/SectionHeading";
import { TextField } from "@/ui/TextField";
import { ThemedText } from "@/ui/ThemedText";
import { useSendOnce } from "@/ui/useSendOnce";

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
  const [name, setName] = useState(() => defaultClubName(read));
  const [made, setMade] = useState<{ name: string; result: ClubFromRaftResult } | null>(null);
  const others = splitInvited(read.members).joined.length - 1;
  const create = useSendOnce((id, clubName: string) =>
    createClubFromSharedRead(id, read.id, clubName),
  );
  const creating = useAction(async () => {
    const clubName = name.trim();
    setMade({ name: clubName, result: await create(clubName) });
  });

  if (made) return <NewClub name={made.name} result={made.result} onClose={onClose} />;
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
        value={name}
        onChangeText={(next) => {
          setName(next);
          creating.clearError();
        }}
        maxLength={CLUB_NAME_MAX_LENGTH}
        readOnly={creating.isBusy}
        // Also brings the form into view: the menu that opens it is there however far one has scrolled.
        autoFocus
        testID="raft-to-club-name"
      />
      <ErrorText message={creating.error} />
      <Button
        label={t(others > 0 ? "sharedReads.toClub.createAndInvite" : "sharedReads.toClub.create")}
        icon={Users}
        loading={creating.isBusy}
        disabled={!isClubNameValid(name)}
        onPress={() => void creating.run()}
        testID="raft-to-club-create"
      />
      <Button
        label={t("common.cancel")}
        variant="ghost"
        disabled={creating.isBusy}
        onPress={onClose}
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
        onPress={() => openPage({ pathname: "/clubs/[clubId]", params: { clubId } })}
        testID="raft-to-club-open"
      />
      <Button label={t("common.close")} variant="ghost" onPress={onClose} />
    </Card>
  );
}
