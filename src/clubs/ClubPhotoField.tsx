import ImageIcon from "lucide-react-native/icons/image";
import { StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { Avatar } from "@/ui/Avatar";
import { Button } from "@/ui/Button";
import { ErrorText } from "@/ui/ErrorText";
import { useAction } from "@/ui/hooks";
import { pickPhoto } from "@/ui/pickPhoto";
import { Spacing } from "@/ui/theme";
import { useTheme } from "@/ui/useTheme";

const PHOTO_SIZE = 64;

interface ClubPhotoFieldProps {
  clubName: string;
  photoUrl: string | null;
  /** Gets the address of a photo on this device. */
  onChoose: (photoUri: string) => void;
  onRemove: () => void;
  disabled?: boolean;
  isSaving?: boolean;
  /** Why the choice before couldn't be saved; forgotten once the reader chooses again. */
  error?: string | null;
  clearError?: () => void;
}

/** Chooses a club's photo; its owner saves it. */
export function ClubPhotoField(props: ClubPhotoFieldProps) {
  const {
    clubName,
    photoUrl,
    onChoose,
    onRemove,
    disabled = false,
    isSaving,
    error,
    clearError,
  } = props;
  const { t } = useTranslation();
  const choose = useAction(
    async () => {
      clearError?.();
      const photoUri = await pickPhoto();
      if (photoUri) onChoose(photoUri);
    },
    { fallback: t("clubs.photo.failed") },
  );

  return (
    <View style={styles.field}>
      <View style={styles.photo}>
        <View aria-hidden>
          <Avatar
            url={photoUrl}
            name={clubName}
            size={PHOTO_SIZE}
            shape="rounded"
            fallback={clubName === "" && <EmptyFrame />}
          />
        </View>
        <View style={styles.buttons}>
          <Button
            label={t(photoUrl ? "clubs.photo.change" : "clubs.photo.add")}
            size="small"
            variant="secondary"
            loading={isSaving}
            disabled={disabled || choose.isBusy}
            onPress={() => void choose.run()}
          />
          {photoUrl && (
            <Button
              label={t("clubs.photo.remove")}
              size="small"
              variant="ghost"
              disabled={disabled}
              onPress={onRemove}
            />
          )}
        </View>
      </View>
      <ErrorText message={choose.error ?? error} />
    </View>
  );
}

/** As long as there is no name to take a letter from. */
function EmptyFrame() {
  const { backgroundSelected, textSecondary } = useTheme();
  return (
    <View style={[styles.frame, { backgroundColor: backgroundSelected }]}>
      <ImageIcon size={28} color={textSecondary} />
    </View>
  );
}

const styles = StyleSheet.create({
  frame: {
    width: PHOTO_SIZE,
    height: PHOTO_SIZE,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: PHOTO_SIZE / 4,
  },
  field: { gap: Spacing.two },
  photo: { flexDirection: "row", alignItems: "center", gap: Spacing.three },
  buttons: { flexShrink: 1, flexDirection: "row", flexWrap: "wrap", gap: Spacing.two },
});
