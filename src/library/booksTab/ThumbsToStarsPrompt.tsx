import Star from "lucide-react-native/icons/star";
import { useState } from "react";
import { useTranslation } from "react-i18next";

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

/** Offers, once, to turn ratings from before there were stars into stars. */
export function ThumbsToStarsPrompt({ readerId }: { readerId: string }) {
  const [isHidden] = useState(() => thumbsPromptHidden(readerId).get() === "1");
  return isHidden ? null : <Prompt readerId={readerId} />;
}

function Prompt({ readerId }: { readerId: string }) {
  const { t } = useTranslation();
  const counted = useCounted();
  const [isDeclined, setIsDeclined] = useState(false);
  const [added, setAdded] = useState<number | null>(null);
  const { data: thumbs } = useLoad(countThumbsToConvert, []);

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
