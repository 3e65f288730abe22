import { useState } from "react";
import { StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import {
  applyImportedRatings,
  convertThumbsToStars,
  countImportedRatingsToAdd,
  countThumbsToConvert,
} from "@/library/oldRatings";
import { Button } from "@/ui/Button";
import { ErrorText } from "@/ui/ErrorText";
import { useCounted } from "@/ui/formatLocale";
import { useAction, useLoad } from "@/ui/hooks";
import { PoliteNote } from "@/ui/PoliteNote";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";

import { SettingsSection } from "./SettingsSection";

/** How many ratings of other kinds there are. */
export function useOldRatings() {
  const thumbs = useLoad(countThumbsToConvert, [], { on: "focus" });
  const imported = useLoad(countImportedRatingsToAdd, [], { on: "focus" });
  const isAwaited = [thumbs, imported].some((count) => count.data === undefined && count.isLoading);
  return { thumbs, imported, isAwaited };
}

interface RatingsSectionProps {
  ratings: ReturnType<typeof useOldRatings>;
  isBusy: boolean;
}

/** Offers to turn ratings of other kinds into stars, as long as there are any. */
export function RatingsSection({ ratings, isBusy }: RatingsSectionProps) {
  const { t } = useTranslation();
  const counted = useCounted();
  const { thumbs, imported } = ratings;
  const [notice, setNotice] = useState<string | null>(null);

  async function addThumbs() {
    setNotice(null);
    const added = await convertThumbsToStars();
    thumbs.update(() => 0);
    setNotice(t("settings.ratings.thumbsAdded", counted(added)));
  }
  async function addImported() {
    setNotice(null);
    const added = await applyImportedRatings();
    imported.update(() => 0);
    setNotice(t("settings.ratings.importedAdded", counted(added)));
  }

  if (!thumbs.data && !imported.data && !notice) return null;
  return (
    <SettingsSection title={t("settings.ratings.title")}>
      {Boolean(thumbs.data) && (
        <OldRatings
          label={t("settings.ratings.thumbs", counted(thumbs.data ?? 0))}
          help={t("settings.ratings.thumbsHelp")}
          buttonLabel={t("settings.ratings.addThumbs")}
          disabled={isBusy}
          onAdd={addThumbs}
        />
      )}
      {Boolean(imported.data) && (
        <OldRatings
          label={t("settings.ratings.imported", counted(imported.data ?? 0))}
          help={t("settings.ratings.importedHelp")}
          buttonLabel={t("settings.ratings.addImported")}
          disabled={isBusy}
          onAdd={addImported}
        />
      )}
      <PoliteNote>{notice}</PoliteNote>
    </SettingsSection>
  );
}

interface OldRatingsProps {
  label: string;
  help: string;
  buttonLabel: string;
  disabled: boolean;
  onAdd: () => Promise<void>;
}

function OldRatings({ label, help, buttonLabel, disabled, onAdd }: OldRatingsProps) {
  const { t } = useTranslation();
  const add = useAction(onAdd, { fallback: t("settings.saveFailed") });
  return (
    <View style={styles.ratings}>
      <View>
        <ThemedText>{label}</ThemedText>
        <ThemedText type="small" themeColor="textSecondary">
          {help}
        </ThemedText>
      </View>
      <ErrorText message={add.error} />
      <Button
        label={buttonLabel}
        size="small"
        loading={add.isBusy}
        disabled={disabled}
        onPress={add.run}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  ratings: { alignItems: "flex-start", gap: Spacing.two, paddingVertical: Spacing.two },
});
