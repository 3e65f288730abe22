import { useState } from "react";

import { useTranslation } from "@/backend/i18n";
import { tidyText } from "@/backend/text";
import { useUnsavedChanges } from "@/ui/drafts";
import { FormActions } from "@/ui/FormActions";
import { TextField } from "@/ui/TextField";

import { CLUB_DESCRIPTION_MAX_LENGTH, CLUB_NAME_MAX_LENGTH, isClubNameValid } from "../clubDraft";
import { removeClubPhoto, uploadClubPhoto } from "../clubPhoto";
import { ClubPhotoField } from "../ClubPhotoField";
import { clubAvatarUrl, updateClubMetadata } from "../clubs";
import { ClubGenresField } from "../genres/ClubGenresField";
import { getProfileChanges, isClubProfileDirty, type TypedProfile } from "./clubProfile";
import { ManageDivider, ManageSection } from "./ManageSection";
import type { ClubSettingsPartProps } from "./useClubChanges";

/** What others see of the club first. */
export function ClubProfileSection({ club, page }: ClubSettingsPartProps) {
  const { t } = useTranslation();
  const [typed, setTyped] = useState<TypedProfile>({});
  const saved = page.club;
  const { name = saved.name, description = saved.description ?? "" } = typed;
  // What is stored is no longer only this reader's: others may change it next.
  const isStored = name === saved.name && description === (saved.description ?? "");
  if (isStored && Object.keys(typed).length > 0) setTyped({});
  const isNameValid = isClubNameValid(name);
  const isDirty = isClubProfileDirty(saved, typed);
  // Nobody saves anything of a club that is being deleted.
  useUnsavedChanges(isDirty && !club.isSaving("delete"));

  async function save() {
    const changes = getProfileChanges(saved, typed);
    const isSaved = await club.change("profile", () => updateClubMetadata(saved.id, changes));
    // Shows what was stored, even if the club can't be read again now.
    if (isSaved) {
      setTyped({
        name: typed.name?.trim(),
        description: typed.description && tidyText(typed.description),
      });
    }
  }

  return (
    <ManageSection title={t("clubs.settings.profile")}>
      <ClubPhotoField
        clubName={saved.name}
        photoUrl={clubAvatarUrl(saved.avatar_path)}
        onChoose={(uri) => void club.change("photo", () => uploadClubPhoto(saved.id, uri))}
        onRemove={() => void club.change("photo", () => removeClubPhoto(saved.id))}
        isSaving={club.isSaving("photo")}
        disabled={club.isBusy}
        error={club.errorOf("photo")}
        clearError={club.forgetError}
      />
      <TextField
        label={t("clubs.name")}
        value={name}
        onChangeText={(text) => setTyped({ ...typed, name: text })}
        maxLength={CLUB_NAME_MAX_LENGTH}
        readOnly={club.isSaving("profile")}
        helperText={name !== "" && !isNameValid ? t("clubs.nameInvalid") : null}
      />
      <TextField
        label={t("clubs.description")}
        value={description}
        onChangeText={(text) => setTyped({ ...typed, description: text })}
        maxLength={CLUB_DESCRIPTION_MAX_LENGTH}
        readOnly={club.isSaving("profile")}
        multiline
      />
      {isDirty && (
        <FormActions
          label={t("clubs.save")}
          saving={{ isBusy: club.isSaving("profile"), error: club.errorOf("profile") }}
          disabled={!isNameValid || club.isBusy}
          onSave={() => void save()}
          onCancel={() => setTyped({})}
        />
      )}
      <ManageDivider />
      <ClubGenresField clubId={saved.id} />
    </ManageSection>
  );
}
