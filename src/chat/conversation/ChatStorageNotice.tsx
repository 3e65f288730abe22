import { useState } from "react";
import { StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { Button } from "@/ui/Button";
import { ButtonRow } from "@/ui/ButtonRow";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { useTheme } from "@/ui/useTheme";

import type { ConversationDetails } from "../conversations";
import {
  dismissStorageNotice,
  getDismissedStorageLevel,
  getStorageLevel,
  shouldShowStorageNotice,
  useStorageText,
} from "../storage";

interface ChatStorageNoticeProps {
  details: ConversationDetails;
  userId: string | null;
  onOpenDetails: () => void;
}

/** Says when old messages will have to make room, until the reader has put that away. */
export function ChatStorageNotice({ details, userId, onOpenDetails }: ChatStorageNoticeProps) {
  const { t } = useTranslation();
  const { backgroundElement } = useTheme();
  const storageText = useStorageText();
  const [dismissed, setDismissed] = useState(() =>
    userId ? getDismissedStorageLevel(userId, details.id) : null,
  );
  const use = { ...details, bytes: details.storageBytes, limitBytes: details.storageLimitBytes };
  const level = getStorageLevel(use);
  if (!shouldShowStorageNotice(level, dismissed)) return null;

  const limit = storageText.size(use.limitBytes);
  return (
    <View style={[styles.panel, { backgroundColor: backgroundElement }]}>
      <ThemedText type="small">
        {level === "full"
          ? t("chat.storage.noticeFull", { limit })
          : t("chat.storage.noticeNearlyFull", {
              percent: storageText.percent(use),
              used: storageText.size(use.bytes),
              limit,
            })}
      </ThemedText>
      <ButtonRow>
        <Button
          label={t("chat.storage.details")}
          variant="secondary"
          size="small"
          onPress={onOpenDetails}
        />
        <Button
          label={t("chat.storage.dismiss")}
          variant="ghost"
          size="small"
          onPress={() => {
            if (userId) dismissStorageNotice(userId, details.id, level);
            setDismissed(level);
          }}
        />
      </ButtonRow>
    </View>
  );
}

const styles = StyleSheet.create({
  panel: {
    margin: Spacing.two,
    padding: Spacing.three,
    gap: Spacing.two,
    borderRadius: Spacing.two,
  },
});
