import BookOpen from "lucide-react-native/icons/book-open";
import BookUser from "lucide-react-native/icons/book-user";
import Import from "lucide-react-native/icons/import";
import Users from "lucide-react-native/icons/users";
import { useState } from "react";
import { Pressable, StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { BottomSheet } from "@/ui/BottomSheet";
import { Button, type IconComponent } from "@/ui/Button";
import { ErrorText } from "@/ui/ErrorText";
import { PickMark } from "@/ui/PickMark";
import { Outlines, Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { useColorScheme } from "@/ui/displayPreferences";
import { useTheme } from "@/ui/useTheme";

import { READING_STYLES, type ReadingStyle } from "./welcomeRules";

const ICONS: Record<ReadingStyle, IconComponent> = {
  solo: BookOpen,
  friends: BookUser,
  club: Users,
};

interface WelcomeSheetProps {
  visible: boolean;
  isBusy: boolean;
  error: string | null;
  onContinue: (styles: readonly ReadingStyle[]) => void;
  onImport: () => void;
  onSkip: () => void;
}

/** Greets a new reader and asks how they like to read. */
export function WelcomeSheet({
  visible,
  isBusy,
  error,
  onContinue,
  onImport,
  onSkip,
}: WelcomeSheetProps) {
  const { t } = useTranslation();
  const [chosen, setChosen] = useState<readonly ReadingStyle[]>([]);

  function toggle(style: ReadingStyle) {
    setChosen(
      chosen.includes(style) ? chosen.filter((other) => other !== style) : [...chosen, style],
    );
  }

  function close() {
    if (!isBusy) onSkip();
  }

  return (
    <BottomSheet visible={visible} title={t("welcome.sheet.title")} onClose={close}>
      <View style={styles.choice}>
        <ThemedText>{t("welcome.sheet.question")}</ThemedText>
        {READING_STYLES.map((style) => (
          <StyleRow
            key={style}
            style={style}
            isChosen={chosen.includes(style)}
            disabled={isBusy}
            onPress={() => toggle(style)}
          />
        ))}
      </View>
      <View style={styles.buttons}>
        <ErrorText message={error} />
        <Button
          label={t("welcome.sheet.continue")}
          loading={isBusy}
          disabled={chosen.length === 0}
          onPress={() => onContinue(chosen)}
        />
        <Button
          label={t("welcome.sheet.import")}
          icon={Import}
          variant="secondary"
          disabled={isBusy}
          onPress={onImport}
        />
        <Button
          label={t("welcome.sheet.skip")}
          variant="ghost"
          disabled={isBusy}
          onPress={onSkip}
        />
      </View>
    </BottomSheet>
  );
}

interface StyleRowProps {
  style: ReadingStyle;
  isChosen: boolean;
  disabled: boolean;
  onPress: () => void;
}

function StyleRow({ style, isChosen, disabled, onPress }: StyleRowProps) {
  const { t } = useTranslation();
  const { accent, accentSurface, text } = useTheme();
  const outline = Outlines[useColorScheme()];
  const label = t(`welcome.sheet.${style}`);
  const help = t(`welcome.sheet.${style}Help`);
  const Icon = ICONS[style];

  return (
    <Pressable
      role="checkbox"
      aria-label={`${label}. ${help}`}
      aria-checked={isChosen}
      aria-disabled={disabled}
      disabled={disabled}
      onPress={onPress}
      style={({ pressed }) => [
        styles.row,
        { borderColor: outline },
        isChosen && { borderColor: accent, backgroundColor: accentSurface },
        (pressed || disabled) && styles.dimmed,
      ]}
    >
      <View aria-hidden>
        <Icon size={24} color={isChosen ? accent : text} />
      </View>
      <View style={styles.texts}>
        <ThemedText type="smallBold">{label}</ThemedText>
        <ThemedText type="small" themeColor="textSecondary">
          {help}
        </ThemedText>
      </View>
      <PickMark isPicked={isChosen} />
    </Pressable>
  );
}

const styles = StyleSheet.create({
  choice: { gap: Spacing.two },
  buttons: { gap: Spacing.two },
  row: {
    flexDirection: "row",
    alignItems: "center",
    gap: Spacing.three,
    padding: Spacing.three,
    borderWidth: 1.5,
    borderRadius: Spacing.three,
  },
  texts: { flex: 1 },
  dimmed: { opacity: 0.6 },
});
