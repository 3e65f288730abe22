import Camera from "lucide-react-native/icons/camera";
import CropIcon from "lucide-react-native/icons/crop";
import ImageIcon from "lucide-react-native/icons/image";
import RotateCw from "lucide-react-native/icons/rotate-cw";
import { useState } from "react";
import { StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { BookCover } from "@/ui/BookCover";
import { Button } from "@/ui/Button";
import { ButtonRow } from "@/ui/ButtonRow";
import { useLatest } from "@/ui/hooks";
import { IconButton } from "@/ui/IconButton";
import { TextField } from "@/ui/TextField";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { useTheme } from "@/ui/useTheme";
import { getErrorMessage } from "@/backend/errors";

import { EVIDENCE_PHOTO_MAX_SIDE, type EvidencePhoto } from "./evidence";
import { type CropTexts, readCrop, WHOLE_PHOTO } from "./photoCrop";
import {
  cropEvidencePhoto,
  type PhotoSource,
  rotateEvidencePhoto,
  takeEvidencePhoto,
} from "./takeEvidencePhoto";

const PHOTO_WIDTH = 200;
const PHOTO_HEIGHT = PHOTO_WIDTH * 1.5;

interface EvidencePhotoFieldProps {
  label: string;
  hint?: string;
  photo: EvidencePhoto | null;
  onChange: (photo: EvidencePhoto) => void;
  isDisabled: boolean;
  /** Told when the field begins and ends working on a photo. */
  onBusyChange: (isBusy: boolean) => void;
  /** Null clears the error of before. */
  onError: (text: string | null) => void;
  /** In pixels */
  maxSide?: number;
}

/** Takes or chooses one photo of the reader's copy, and turns and crops it. */
export function EvidencePhotoField(props: EvidencePhotoFieldProps) {
  const { label, hint, photo, onChange, isDisabled, onBusyChange, onError } = props;
  const { maxSide = EVIDENCE_PHOTO_MAX_SIDE } = props;
  const { t } = useTranslation();
  const [isBusy, setIsBusy] = useState(false);
  const [crop, setCrop] = useState<CropTexts | null>(null);
  const { begin } = useLatest();
  const isOff = isDisabled || isBusy;

  /** Nothing is told of a photo that is ready after the field has gone. */
  async function work(makePhoto: () => Promise<EvidencePhoto | null>): Promise<void> {
    const isStillShown = begin();
    setIsBusy(true);
    onBusyChange(true);
    onError(null);
    const outcome = await makePhoto().catch((failure: unknown) => getErrorMessage(failure));
    if (!isStillShown()) return;
    if (typeof outcome === "string") onError(outcome);
    else if (outcome) {
      onChange(outcome);
      setCrop(null);
    }
    setIsBusy(false);
    onBusyChange(false);
  }

  const take = (source: PhotoSource) => void work(() => takeEvidencePhoto(source, maxSide));
  const cutOut = (from: EvidencePhoto, texts: CropTexts) =>
    void work(async () => {
      const part = readCrop(from, texts);
      if (!part) throw new Error(t("book.covers.cropInvalid"));
      return cropEvidencePhoto(from, part);
    });

  return (
    <View role="group" aria-label={label} style={styles.field}>
      <ThemedText type="smallBold">{label}</ThemedText>
      {Boolean(hint) && (
        <ThemedText type="small" themeColor="textSecondary">
          {hint}
        </ThemedText>
      )}
      {photo && (
        <View style={styles.photo}>
          <BookCover url={photo.uri} title={label} width={PHOTO_WIDTH} />
          {crop && <CropFrame photo={photo} crop={crop} />}
        </View>
      )}
      <ButtonRow>
        <IconButton
          icon={Camera}
          label={t("book.covers.takePhoto")}
          onPress={() => take("camera")}
          disabled={isOff}
          loading={isBusy}
        />
        <IconButton
          icon={ImageIcon}
          label={t(photo ? "book.covers.replacePhoto" : "book.covers.choosePhoto")}
          onPress={() => take("library")}
          disabled={isOff}
        />
        {photo && (
          <>
            <IconButton
              icon={RotateCw}
              label={t("book.covers.rotatePhoto")}
              onPress={() => void work(() => rotateEvidencePhoto(photo))}
              disabled={isOff}
            />
            <IconButton
              icon={CropIcon}
              label={t("book.covers.cropPhoto")}
              onPress={() => setCrop(crop ? null : WHOLE_PHOTO)}
              isSelected={crop !== null}
              disabled={isOff}
            />
          </>
        )}
      </ButtonRow>
      {photo && crop && (
        <CropPanel
          crop={crop}
          onChange={setCrop}
          onApply={() => cutOut(photo, crop)}
          isDisabled={isOff}
        />
      )}
    </View>
  );
}

interface CropPanelProps {
  crop: CropTexts;
  onChange: (crop: CropTexts) => void;
  onApply: () => void;
  isDisabled: boolean;
}

function CropPanel({ crop, onChange, onApply, isDisabled }: CropPanelProps) {
  const { t } = useTranslation();
  const renderNumber = (name: keyof CropTexts, label: string) => (
    <View style={styles.number}>
      <TextField
        label={label}
        value={crop[name]}
        onChangeText={(text) => onChange({ ...crop, [name]: text })}
        keyboardType="decimal-pad"
        readOnly={isDisabled}
      />
    </View>
  );
  return (
    <View style={styles.crop}>
      <View style={styles.numbers}>
        {renderNumber("left", t("book.covers.cropLeft"))}
        {renderNumber("top", t("book.covers.cropTop"))}
      </View>
      <View style={styles.numbers}>
        {renderNumber("width", t("book.covers.cropWidth"))}
        {renderNumber("height", t("book.covers.cropHeight"))}
      </View>
      <Button
        label={t("book.covers.cropPhoto")}
        variant="secondary"
        size="small"
        onPress={onApply}
        disabled={isDisabled}
      />
    </View>
  );
}

/** Shades what the numbers cut away. */
function CropFrame({ photo, crop }: { photo: EvidencePhoto; crop: CropTexts }) {
  const { overlay } = useTheme();
  const part = readCrop(photo, crop);
  if (!part) return null;
  // The photo stands whole in the middle of its frame.
  const scale = Math.min(PHOTO_WIDTH / photo.width, PHOTO_HEIGHT / photo.height);
  const frame = {
    left: (PHOTO_WIDTH - photo.width * scale) / 2 + part.originX * scale,
    top: (PHOTO_HEIGHT - photo.height * scale) / 2 + part.originY * scale,
    width: part.width * scale,
    height: part.height * scale,
    boxShadow: `0 0 0 ${PHOTO_HEIGHT}px ${overlay}`,
  };
  return <View aria-hidden style={[styles.frame, frame]} />;
}

const styles = StyleSheet.create({
  field: { gap: Spacing.two },
  photo: { width: PHOTO_WIDTH, borderRadius: Spacing.one, overflow: "hidden" },
  crop: { gap: Spacing.two },
  numbers: { flexDirection: "row", gap: Spacing.two },
  number: { flex: 1 },
  frame: { position: "absolute", pointerEvents: "none" },
});
