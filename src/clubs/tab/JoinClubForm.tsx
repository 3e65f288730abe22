import LogIn from "lucide-react-native/icons/log-in";

import { useTranslation } from "@/backend/i18n";
import { findCodeInLink } from "@/navigation/joinLinks";
import { Button } from "@/ui/Button";
import { ErrorText } from "@/ui/ErrorText";
import { TextField } from "@/ui/TextField";
import { ThemedText } from "@/ui/ThemedText";

import { cleanInviteCode } from "../inviteCodes";

const CODE_LENGTH = 12;

interface JoinClubFormProps {
  code: string;
  isFromLink: boolean;
  onChange: (code: string) => void;
  onSubmit: () => void;
  onCancel: () => void;
  isBusy: boolean;
  error: string | null;
}

/** Joins a club with a code that one of its staff passed on. */
export function JoinClubForm({
  code,
  isFromLink,
  onChange,
  onSubmit,
  onCancel,
  isBusy,
  error,
}: JoinClubFormProps) {
  const { t } = useTranslation();
  const isValid = cleanInviteCode(code) !== null;
  return (
    <>
      {isFromLink && <ThemedText>{t("clubs.joinFromLink")}</ThemedText>}
      <TextField
        label={t("clubs.code")}
        value={code}
        // What is pasted may be the whole link, or have a space before it.
        onChangeText={(text) =>
          onChange((findCodeInLink("code", text) ?? text).trim().slice(0, CODE_LENGTH))
        }
        readOnly={isBusy}
        autoFocus={!isFromLink}
        autoCapitalize="none"
        autoCorrect={false}
        returnKeyType="join"
        onSubmitEditing={() => isValid && onSubmit()}
      />
      <ErrorText message={error} />
      <Button
        label={t("clubs.join")}
        icon={LogIn}
        loading={isBusy}
        disabled={!isValid}
        onPress={onSubmit}
      />
      <Button label={t("common.cancel")} variant="secondary" disabled={isBusy} onPress={onCancel} />
    </>
  );
}
