import ChevronDown from "lucide-react-native/icons/chevron-down";
import ChevronRight from "lucide-react-native/icons/chevron-right";
import { useState } from "react";
import { Pressable, StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { ErrorText } from "@/ui/ErrorText";
import { useLoad, useQuickChoice } from "@/ui/hooks";
import { LoadingIndicator } from "@/ui/LoadingIndicator";
import { LoadingOrError } from "@/ui/LoadingOrError";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { useTheme } from "@/ui/useTheme";

import { getClubGenres, setClubGenres } from "../membership";
import { CLUB_GENRE_LIMIT, ClubGenreChips } from "./ClubGenreChips";
import { ClubGenreTags } from "./ClubGenreTags";

/** A club's genres, which unfold into all there are. Every tap is saved at once. */
export function ClubGenresField({ clubId }: { clubId: string }) {
  const { t } = useTranslation();
  const { textSecondary } = useTheme();
  const [isOpen, setIsOpen] = useState(false);
  const { data, error, isLoading, reload, update } = useLoad(
    () => getClubGenres(clubId),
    [clubId],
    { fallback: t("clubs.settings.loadFailed") },
  );
  const genres = useQuickChoice(
    data ?? [],
    async (slugs: string[], seen: string[]) => {
      try {
        await setClubGenres(clubId, slugs, seen);
        update(() => slugs);
      } finally {
        // Others may have chosen some too.
        void reload();
      }
    },
    { fallback: t("clubs.settings.saveFailed") },
  );
  const Chevron = isOpen ? ChevronDown : ChevronRight;

  return (
    <View style={styles.field}>
      <Pressable
        role="button"
        aria-expanded={isOpen}
        onPress={() => setIsOpen(!isOpen)}
        style={({ pressed }) => [styles.header, pressed && styles.pressed]}
      >
        <View style={styles.text}>
          <ThemedText>{t("clubs.genres.title")}</ThemedText>
          {data && genres.value.length === 0 && (
            <ThemedText type="small" themeColor="textSecondary">
              {t("clubs.genres.none")}
            </ThemedText>
          )}
          <ClubGenreTags genres={genres.value} />
        </View>
        {(isLoading || genres.isSaving) && <LoadingIndicator />}
        <View aria-hidden>
          <Chevron size={20} color={textSecondary} />
        </View>
      </Pressable>
      {error && !isLoading && <LoadingOrError error={error} onRetry={() => void reload()} />}
      {isOpen && data && (
        <>
          <ThemedText type="small" themeColor="textSecondary">
            {t("clubs.genres.pickHelp", { count: CLUB_GENRE_LIMIT })}
          </ThemedText>
          <ClubGenreChips
            selected={genres.value}
            onChange={genres.choose}
            limit={CLUB_GENRE_LIMIT}
          />
        </>
      )}
      <ErrorText message={genres.error} />
    </View>
  );
}

const styles = StyleSheet.create({
  field: { gap: Spacing.two },
  header: { minHeight: 56, flexDirection: "row", alignItems: "center", gap: Spacing.three },
  text: { flex: 1, gap: Spacing.one },
  pressed: { opacity: 0.6 },
});
