import { useState } from "react";
import { StyleSheet } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { Button } from "@/ui/Button";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { ThemedView } from "@/ui/ThemedView";

import { CameraScanner, type CameraScannerProps } from "./CameraScanner";
import { useCameraAccess } from "./ScannerCamera";

/** Finds ISBNs with the camera, which stays off until the reader starts it. */
export function IsbnScanner(props: CameraScannerProps) {
  const { t } = useTranslation();
  const { access, ask } = useCameraAccess();
  const [isStarted, setIsStarted] = useState(false);

  if (access === "unknown") return null;
  if (isStarted && access === "allowed") return <CameraScanner {...props} />;

  function start() {
    setIsStarted(true);
    if (access !== "allowed") void ask();
  }

  const [text, button] =
    access === "missing"
      ? [t("scan.noReader")]
      : isStarted
        ? [t("scan.permissionNeeded"), t("scan.allowCamera")]
        : [t("scan.startHint"), t("scan.start")];
  return (
    <ThemedView type="backgroundElement" style={styles.panel}>
      <ThemedText type="small" themeColor="textSecondary" style={styles.text}>
        {text}
      </ThemedText>
      {button && <Button label={button} onPress={start} />}
    </ThemedView>
  );
}

const styles = StyleSheet.create({
  panel: { gap: Spacing.three, padding: Spacing.three, borderRadius: Spacing.two },
  text: { textAlign: "center" },
});
