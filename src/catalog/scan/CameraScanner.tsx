import { useIsFocused } from "expo-router";
import Check from "lucide-react-native/icons/check";
import { useEffect, useRef, useState } from "react";
import { StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { useStore } from "@/backend/store";
import { Button } from "@/ui/Button";
import { useLatest } from "@/ui/hooks";
import { CameraOverlay, Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { useTheme } from "@/ui/useTheme";

import { CameraControls } from "./CameraControls";
import { ISBN_GUIDE } from "./guideCrop";
import { readIsbnFromPhoto } from "./photoIsbn";
import { ScannerCamera, type ScannerCameraHandle } from "./ScannerCamera";
import { scannerPreferences } from "./scannerPreferences";
import { useBarcodeWindow } from "./useBarcodeWindow";
import { vibrate } from "./vibrate";

export interface CameraScannerProps {
  /** Gets each ISBN as it was read, of ten or thirteen characters. */
  onScan: (isbn: string) => void;
  isPaused?: boolean;
  /** Another value clears at once what the scanner says of the last scan. */
  resetKey?: number;
  /** Turns the camera off and stands in its place. */
  cameraOffMessage?: string | null;
}

const FOUND_MS = 1200;
/** Felt once the eye has seen the ISBN. */
const FOUND_VIBRATION_MS = 150;

/** How the last photo went. */
type PhotoOutcome = "ready" | "notFound" | "preparing" | "failed";
const PHOTO_HINTS = {
  ready: "scan.textHint",
  notFound: "scan.textNotFound",
  preparing: "scan.textPreparing",
  failed: "scan.textFailed",
} as const;

export function CameraScanner({
  onScan,
  isPaused = false,
  resetKey,
  cameraOffMessage,
}: CameraScannerProps) {
  const { t } = useTranslation();
  const { backgroundElement, success } = useTheme();
  const isFocused = useIsFocused();
  const { mode, isTorchOn } = useStore(scannerPreferences);
  const [zoom, setZoom] = useState(0);
  const [notice, setNotice] = useState<string | null>(null);
  const [found, setFound] = useState<{ isbn: string } | null>(null);
  const [photoOutcome, setPhotoOutcome] = useState<PhotoOutcome>("ready");
  const [isReadingPhoto, setIsReadingPhoto] = useState(false);
  const [frame, setFrame] = useState<{ width: number; height: number } | null>(null);
  const camera = useRef<ScannerCameraHandle>(null);
  const { begin } = useLatest();

  const [shownKey, setShownKey] = useState(resetKey);
  if (resetKey !== shownKey) {
    setShownKey(resetKey);
    setFound(null);
    setNotice(null);
  }

  function reportFound(isbn: string) {
    setNotice(null);
    setFound({ isbn });
    onScan(isbn);
  }

  const barcodes = useBarcodeWindow({
    onIsbn: reportFound,
    onNothing(reason) {
      setNotice(reason);
      vibrate("warning");
    },
  });

  useEffect(() => {
    if (!found) return;
    const vibration = setTimeout(() => vibrate("success"), FOUND_VIBRATION_MS);
    const end = setTimeout(() => setFound(null), FOUND_MS);
    return () => {
      clearTimeout(vibration);
      clearTimeout(end);
    };
  }, [found]);

  function changeMode() {
    barcodes.close();
    setNotice(null);
    setPhotoOutcome("ready");
  }

  async function takePhoto() {
    if (!camera.current || isReadingPhoto) return;
    const isNewest = begin();
    setIsReadingPhoto(true);
    setNotice(null);
    try {
      const isbn = await readIsbnFromPhoto(await camera.current.takePhoto(), frame);
      if (!isNewest()) return;
      setPhotoOutcome(isbn ? "ready" : "notFound");
      if (isbn) reportFound(isbn);
    } catch (error) {
      // The phone may still have to fetch what it reads with, and says so in its own words.
      setPhotoOutcome(/download/i.test(String(error)) ? "preparing" : "failed");
    }
    setIsReadingPhoto(false);
  }

  const isCameraOff = Boolean(cameraOffMessage);
  const isOff = isPaused || isCameraOff || found !== null;
  const barcodeHint = barcodes.isOpen ? "scan.scanning" : "scan.hint";
  const hint = notice ?? t(mode === "text" ? PHOTO_HINTS[photoOutcome] : barcodeHint);

  return (
    <View style={styles.scanner}>
      <View
        style={[styles.frame, { backgroundColor: backgroundElement }]}
        onLayout={({ nativeEvent }) => setFrame(nativeEvent.layout)}
      >
        {/* Another page may lie above this one, and then nobody sees the picture. */}
        {!isCameraOff && isFocused && (
          <ScannerCamera
            ref={camera}
            isFrozen={found !== null}
            isTorchOn={isTorchOn}
            zoom={zoom}
            onBarcode={!isOff && mode === "barcode" ? barcodes.handleBarcode : undefined}
          />
        )}
        {!isCameraOff && !found && mode === "text" && <View style={styles.guide} />}
        {found && <View style={[styles.found, { borderColor: success }]} />}
        <View style={styles.message} aria-live="polite">
          {isCameraOff ? (
            <ThemedText themeColor="textSecondary" style={styles.offMessage}>
              {cameraOffMessage}
            </ThemedText>
          ) : found ? (
            <View style={styles.badge}>
              <View aria-hidden>
                <Check size={20} color={CameraOverlay.text} />
              </View>
              <ThemedText type="smallBold" style={styles.overlayText}>
                {t("scan.found", found)}
              </ThemedText>
            </View>
          ) : (
            <ThemedText type="smallBold" style={[styles.overlayText, styles.hint]}>
              {hint}
            </ThemedText>
          )}
        </View>
      </View>

      <CameraControls
        zoom={zoom}
        onZoom={setZoom}
        onModeChange={changeMode}
        isCameraOff={isCameraOff}
      />

      {mode === "text" ? (
        <Button
          label={t("scan.takePhoto")}
          loading={isReadingPhoto}
          disabled={isOff}
          onPress={() => void takePhoto()}
        />
      ) : (
        <Button
          label={t("scan.scanBarcode")}
          loading={barcodes.isOpen}
          disabled={isOff}
          onPress={() => {
            setNotice(null);
            barcodes.open();
          }}
        />
      )}
    </View>
  );
}

const percent = (part: number): `${number}%` => `${part * 100}%`;

const styles = StyleSheet.create({
  scanner: { gap: Spacing.three },
  frame: { height: 280, borderRadius: Spacing.two, overflow: "hidden" },
  guide: {
    position: "absolute",
    left: percent(ISBN_GUIDE.x),
    top: percent(ISBN_GUIDE.y),
    width: percent(ISBN_GUIDE.width),
    height: percent(ISBN_GUIDE.height),
    borderWidth: 2,
    borderColor: CameraOverlay.text,
    borderRadius: Spacing.two,
    pointerEvents: "none",
  },
  found: { ...StyleSheet.absoluteFill, borderWidth: 4, borderRadius: Spacing.two },
  message: { flex: 1, justifyContent: "center", alignItems: "center", pointerEvents: "none" },
  offMessage: { textAlign: "center", padding: Spacing.four },
  badge: {
    flexDirection: "row",
    alignItems: "center",
    gap: Spacing.two,
    paddingVertical: Spacing.two,
    paddingHorizontal: Spacing.three,
    borderRadius: Spacing.five,
    backgroundColor: CameraOverlay.background,
  },
  overlayText: { color: CameraOverlay.text },
  hint: {
    position: "absolute",
    left: 0,
    right: 0,
    bottom: 0,
    padding: Spacing.two,
    textAlign: "center",
    backgroundColor: CameraOverlay.background,
  },
});
