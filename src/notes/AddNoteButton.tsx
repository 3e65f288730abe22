import Plus from "lucide-react-native/icons/plus";

import { useTranslation } from "@/backend/i18n";
import { openPage } from "@/navigation/navigation";
import { Button } from "@/ui/Button";

/** Opens the reader's journal about the book, ready for a new entry. */
export function AddNoteButton({ workId }: { workId: string }) {
  const { t } = useTranslation();
  return (
    <Button
      label={t("library.notes.addFromReading")}
      accessibilityLabel={t("library.notes.addFromReadingLabel")}
      icon={Plus}
      variant="secondary"
      onPress={() => openPage({ pathname: "/book/[workId]/notes", params: { workId, add: "1" } })}
    />
  );
}
