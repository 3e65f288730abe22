import { useTranslation } from "@/backend/i18n";
import { BottomSheet } from "@/ui/BottomSheet";
import { Button } from "@/ui/Button";
import { ThemedText } from "@/ui/ThemedText";

import type { WhatsNewRelease } from "./releases";
import { WhatsNewList } from "./WhatsNewList";

interface WhatsNewSheetProps {
  visible: boolean;
  release: WhatsNewRelease;
  /** However the reader leaves the sheet. */
  onDone: () => void;
}

/** Tells once, after an update, what it brought. */
export function WhatsNewSheet({ visible, release, onDone }: WhatsNewSheetProps) {
  const { t } = useTranslation();

  return (
    <BottomSheet
      visible={visible}
      title={t("whatsNew.title")}
      onClose={onDone}
      footer={<Button label={t("whatsNew.gotIt")} onPress={onDone} />}
    >
      <ThemedText type="small">{t("whatsNew.sheetIntro")}</ThemedText>
      <WhatsNewList release={release} onLeave={onDone} />
    </BottomSheet>
  );
}
