import Ban from "lucide-react-native/icons/ban";
import Flag from "lucide-react-native/icons/flag";
import { StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { Button } from "@/ui/Button";
import { ErrorText } from "@/ui/ErrorText";
import { useAction } from "@/ui/hooks";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { useTheme } from "@/ui/useTheme";

import type { ConversationDetails } from "../conversations";
import type { ConversationSync } from "../conversationSync";
import { chatTitle } from "../identity";
import { blockPerson, type ChatMenu } from "./ChatMenus";

interface RequestBannerProps {
  details: ConversationDetails;
  sync: ConversationSync;
  onMenu: (menu: ChatMenu) => void;
  onLeave: () => void;
}

/** Stands where one would write while a stranger's request waits for an answer. */
export function RequestBanner({ details, sync, onMenu, onLeave }: RequestBannerProps) {
  const { t } = useTranslation();
  const { backgroundElement } = useTheme();
  const { other } = details;
  const name = chatTitle(details);
  const accept = useAction(sync.accept);
  const blocking = useAction(async (person: NonNullable<typeof other>) => {
    await blockPerson(person, sync);
    onLeave();
  });
  const isBusy = accept.isBusy || blocking.isBusy;

  return (
    <View style={[styles.banner, { backgroundColor: backgroundElement }]}>
      <ThemedText type="small">{t("chat.conversation.requestFrom", { name })}</ThemedText>
      <View style={styles.row}>
        {other && (
          <View style={styles.half}>
            <Button
              label={t("chat.conversation.accept")}
              size="small"
              loading={accept.isBusy}
              disabled={isBusy}
              onPress={() => void accept.run()}
            />
          </View>
        )}
        <View style={styles.half}>
          <Button
            label={t("chat.conversation.delete")}
            variant="secondary"
            size="small"
            disabled={isBusy}
            onPress={() => onMenu({ kind: "deleteRequest" })}
          />
        </View>
      </View>
      {other && (
        <View style={styles.row}>
          <Button
            label={t("chat.conversation.block", { name })}
            icon={Ban}
            variant="ghost"
            size="small"
            loading={blocking.isBusy}
            disabled={isBusy}
            onPress={() => void blocking.run(other)}
          />
          <Button
            label={t("chat.conversation.report")}
            icon={Flag}
            variant="ghost"
            size="small"
            disabled={isBusy}
            onPress={() => onMenu({ kind: "reportPerson", person: other })}
          />
        </View>
      )}
      <ErrorText message={accept.error ?? blocking.error} />
    </View>
  );
}

const styles = StyleSheet.create({
  banner: { padding: Spacing.three, gap: Spacing.two },
  row: { flexDirection: "row", flexWrap: "wrap", justifyContent: "center", gap: Spacing.two },
  half: { flex: 1 },
});
