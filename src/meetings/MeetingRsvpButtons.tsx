import Check from "lucide-react-native/icons/check";
import { Pressable, StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { useColorScheme } from "@/ui/displayPreferences";
import { Outlines, Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { useTheme } from "@/ui/useTheme";

import { RSVP_RESPONSES, type RsvpResponse } from "./meetingRules";

interface MeetingRsvpButtonsProps {
  value: RsvpResponse | null;
  onChange: (response: RsvpResponse) => void;
  disabled: boolean;
}

export function MeetingRsvpButtons({ value, onChange, disabled }: MeetingRsvpButtonsProps) {
  const { t } = useTranslation();
  const palette = useTheme();
  const outline = Outlines[useColorScheme()];

  return (
    <View role="radiogroup" aria-label={t("clubs.meetings.rsvpLabel")} style={styles.row}>
      {RSVP_RESPONSES.map((response) => {
        const isSelected = response === value;
        return (
          <Pressable
            key={response}
            role="radio"
            aria-checked={isSelected}
            aria-disabled={disabled}
            disabled={disabled}
            onPress={() => onChange(response)}
            style={({ pressed }) => [
              styles.button,
              isSelected
                ? { backgroundColor: palette.accentSurface, borderColor: palette.accent }
                : { borderColor: outline },
              (pressed || (disabled && !isSelected)) && styles.dimmed,
            ]}
          >
            {isSelected && (
              <View aria-hidden>
                <Check size={16} color={palette.accent} />
              </View>
            )}
            <ThemedText
              type="smallBold"
              themeColor={isSelected ? "accent" : "text"}
              textBreakStrategy="simple"
              style={styles.label}
            >
              {t(`clubs.meetings.rsvp.${response}`)}
            </ThemedText>
          </Pressable>
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: "row", gap: Spacing.two },
  button: {
    flex: 1,
    minHeight: 44,
    flexDirection: "row",
    justifyContent: "center",
    alignItems: "center",
    gap: Spacing.one,
    paddingVertical: Spacing.two,
    paddingHorizontal: Spacing.one,
    borderWidth: 1.5,
    borderRadius: Spacing.three,
  },
  label: { flexShrink: 1, textAlign: "center" },
  dimmed: { opacity: 0.6 },
});
