import { useTranslation } from "react-i18next";
import { StyleSheet, View } from "react-native";

import { focusInBrowser } from "@/ui/arrowKeys";
import { Button } from "@/ui/Button";
import { Chip } from "@/ui/Chip";
import { ErrorText } from "@/ui/ErrorText";
import { SwitchRow } from "@/ui/SwitchRow";
import { TextField } from "@/ui/TextField";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";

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
  draft: ClubDraft;
  onChange: (changes: Partial<ClubDraft>) => void;
  onSubmit: () => void;
  onCancel: () => void;
  isBusy: boolean;
  error: string | null;
}

/** Everything that a new club starts with. */
export function ClubForm({ draft, onChange, onSubmit, onCancel, isBusy, error }: ClubFormProps) {
  const { t } = useTranslation();
  const { name, description, visibility, genres, photoUri } = draft;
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
        value={name}
        onChangeText={(text) => onChange({ name: text })}
        maxLength={CLUB_NAME_MAX_LENGTH}
        editable={!isBusy}
        helperText={name !== "" && !isValid ? t("clubs.nameInvalid") : null}
      />
      <TextField
        label={t("clubs.description")}
        value={description}
        onChangeText={(text) => onChange({ description: text })}
        maxLength={CLUB_DESCRIPTION_MAX_LENGTH}
        editable={!isBusy}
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
      <View style={styles.group}>
        <ThemedText type="smallBold" role="heading">
          {t("clubs.settings.whoCanJoin")}
        </ThemedText>
        <View role="radiogroup" aria-label={t("clubs.settings.whoCanJoin")} style={styles.chips}>
          {(["private", "public"] as const).map((choice) => (
            <Chip
              key={choice}
              role="radio"
              label={t(`clubs.${choice}`)}
              isSelected={visibility === choice}
              disabled={isBusy}
              onPress={() => onChange(chooseVisibility(draft, choice))}
            />
          ))}
        </View>
        <ThemedText type="small" themeColor="textSecondary" aria-live="polite">
          {t(visibility === "public" ? "clubs.form.publicHelp" : "clubs.form.privateHelp")}
        </ThemedText>
      </View>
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
      <Button label={t("clubs.create")} loading={isBusy} disabled={!isValid} onPress={onSubmit} />
      <ErrorText message={error} />
      <Button label={t("common.cancel")} variant="secondary" disabled={isBusy} onPress={onCancel} />
    </>
  );
}

const styles = StyleSheet.create({
  group: { gap: Spacing.two },
  chips: { flexDirection: "row", flexWrap: "wrap", gap: Spacing.two },
});
