import { StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";

import { Button } from "./Button";
import { ErrorText } from "./ErrorText";
import { LoadingIndicator } from "./LoadingIndicator";
import { Spacing } from "./theme";

interface LoadingOrErrorProps {
  error: string | null;
  onRetry: () => void;
}

/** Stands in for content that isn't there yet, or that couldn't be had. */
export function LoadingOrError({ error, onRetry }: LoadingOrErrorProps) {
  const { t } = useTranslation();
  return (
    <View style={styles.center}>
      {error ? (
        <>
          <ErrorText message={error} style={styles.message} />
          <Button label={t("common.retry")} onPress={onRetry} variant="secondary" size="small" />
        </>
      ) : (
        <LoadingIndicator />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  message: { textAlign: "center" },
  center: { alignItems: "center", gap: Spacing.three, padding: Spacing.five },
});
