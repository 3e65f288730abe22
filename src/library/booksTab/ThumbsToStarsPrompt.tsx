import Star from "lucide-react-native/icons/star";
import { useState } from "react";

import { createLastAnswer } from "@/account/lastAnswer";
import { useTranslation } from "@/backend/i18n";
import { createSetting } from "@/backend/store";
import { Button } from "@/ui/Button";
import { ButtonRow } from "@/ui/ButtonRow";
import { ErrorText } from "@/ui/ErrorText";
import { useCounted } from "@/ui/formatLocale";
import { useAction, useLoad } from "@/ui/hooks";
import { PromptCard } from "@/ui/PromptCard";
import { ThemedText } from "@/ui/ThemedText";

import { convertThumbsToStars, countThumbsToConvert } from "../oldRatings";

/** Whether the reader has answered the question, whichever way, on this device. */
function thumbsPromptHidden(readerId: string) {
  return createSetting(
    `quillmere.thumbsPromptHidden.${readerId}`,
    (stored) => (stored === "1" ? "1" : null),
    null as "1" | null,
  );
}

const useLastCount = createLastAnswer("quillmere.thumbs-to-convert", (stored) =>
  typeof stored === "number" ? stored : null,
);

/** Of how many old ratings the reader is still to be asked. Undefined until that is known. */
export function useThumbsToConvert(readerId: string): number | undefined {
  const [isHidden] = useState(() => thumbsPromptHidden(readerId).get() === "1");
  const count = useLoad(async () => (isHidden ? 0 : countThumbsToConvert()), []);
  const last = useLastCount(readerId, count.data);
  if (isHidden) return 0;
  return last ?? (count.error === null ? undefined : 0);
}

interface ThumbsToStarsPromptProps {
  readerId: string;
  thumbs: number | undefined;
}

/** Offers, once, to turn ratings from before there were stars into stars. */
export function ThumbsToStarsPrompt({ readerId, thumbs }: ThumbsToStarsPromptProps) {
  const { t } = useTranslation();
  const counted = useCounted();
  const [isDeclined, setIsDeclined] = useState(false);
  const [added, setAdded] = useState<number | null>(null);

  const convert = useAction(async () => {
    setAdded(await convertThumbsToStars());
    thumbsPromptHidden(readerId).set("1");
  });
  function decline() {
    thumbsPromptHidden(readerId).set("1");
    setIsDeclined(true);
  }

  if (added !== null) {
    return (
      <ThemedText type="small" themeColor="success" role="status">
        {t("library.thumbsPrompt.added", counted(added))}
      </ThemedText>
    );
  }
  if (!thumbs || isDeclined) return null;
  return (
    <PromptCard icon={Star} title={t("library.thumbsPrompt.title")}>
      <ThemedText type="small">{t("library.thumbsPrompt.body", counted(thumbs))}</ThemedText>
      <ThemedText type="small" themeColor="textSecondary">
        {t("library.thumbsPrompt.note")}
      </ThemedText>
      <ErrorText message={convert.error} />
      <ButtonRow>
        <Button
          label={t("library.thumbsPrompt.add")}
          size="small"
          loading={convert.isBusy}
          onPress={() => void convert.run()}
        />
        <Button
          label={t("library.thumbsPrompt.notNow")}
          variant="secondary"
          size="small"
          disabled={convert.isBusy}
          onPress={decline}
        />
      </ButtonRow>
    </PromptCard>
  );
}
