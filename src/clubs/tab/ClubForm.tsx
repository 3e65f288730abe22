import { StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { Button } from "@/ui/Button";
import { ChipChoice } from "@/ui/ChipChoice";
import { ErrorText } from "@/ui/ErrorText";
import { SwitchRow } from "@/ui/SwitchRow";
import { focusInBrowser } from "@/ui/takeFocus";
import { TextField } from "@/ui/TextField";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import type { Form } from "@/ui/useForm";

import {
  chooseVisibility,
  CLUB_DESCRIPTION_MAX_LENGTH,
  CLUB_NAME_MAX_LENGTH,
  type ClubDraft,
  isClubNameValid,
} from "../clubDraft";
import { ClubPhotoField } from "../ClubPhotoField";
import { CLUB_GENRE_LIMIT, ClubGenreChips } from "../genres/ClubGenreChips";

interface ClubFormProps {
  form: Form<ClubDraft>;
  onCancel: () => void;
}

/** Everything that a new club starts with. */
export function ClubForm({ form, onCancel }: ClubFormProps) {
  const { t } = useTranslation();
  const { values: draft, change: onChange, isBusy } = form;
  const { name, visibility, genres, photoUri } = draft;
  const isValid = isClubNameValid(name);

  return (
    <>
      <ClubPhotoField
        clubName={name.trim()}
        photoUrl={photoUri}
        onChoose={(uri) => onChange({ photoUri: uri })}
        onRemove={() => onChange({ photoUri: null })}
        disabled={isBusy}
      />
      <TextField
        ref={focusInBrowser}
        label={t("clubs.name")}
        {...form.field("name")}
        maxLength={CLUB_NAME_MAX_LENGTH}
        helperText={name !== "" && !isValid ? t("clubs.nameInvalid") : null}
      />
      <TextField
        label={t("clubs.description")}
        {...form.field("description")}
        maxLength={CLUB_DESCRIPTION_MAX_LENGTH}
        multiline
      />
      <View style={styles.group}>
        <ThemedText type="smallBold" role="heading">
          {t("clubs.genres.label", { count: CLUB_GENRE_LIMIT })}
        </ThemedText>
        <ClubGenreChips
          selected={genres}
          onChange={(slugs) => onChange({ genres: slugs })}
          limit={CLUB_GENRE_LIMIT}
          disabled={isBusy}
        />
      </View>
      <ChipChoice
        label={t("clubs.settings.whoCanJoin")}
        labelType="smallBold"
        options={["private", "public"]}
        nameOf={(choice) => t(`clubs.${choice}`)}
        value={visibility}
        onChange={(choice) => onChange(chooseVisibility(draft, choice))}
        helperText={t(`clubs.form.${visibility}Help`)}
        disabled={isBusy}
      />
      <SwitchRow
        label={t("clubs.settings.listed")}
        help={t("clubs.settings.listedHelp")}
        isOn={draft.is_listed}
        onChange={(isOn) => onChange({ is_listed: isOn, isExposureChosen: true })}
        disabled={isBusy}
      />
      <SwitchRow
        label={t("clubs.settings.publicPreview")}
        help={t("clubs.preview.enabledHelp")}
        isOn={draft.has_public_preview}
        onChange={(isOn) => onChange({ has_public_preview: isOn, isExposureChosen: true })}
        disabled={isBusy}
      />
      <Button
        label={t("clubs.create")}
        loading={isBusy}
        disabled={!isValid}
        onPress={form.submit}
      />
      <ErrorText message={form.error} />
      <Button label={t("common.cancel")} variant="secondary" disabled={isBusy} onPress={onCancel} />
    </>
  );
}

const styles = StyleSheet.create({
  group: { gap: Spacing.two },
});
