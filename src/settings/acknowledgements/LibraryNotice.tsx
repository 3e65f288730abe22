import ChevronDown from "lucide-react-native/icons/chevron-down";
import ChevronUp from "lucide-react-native/icons/chevron-up";
import { useState } from "react";
import { Pressable, StyleSheet, View } from "react-native";

import { useColorScheme } from "@/ui/displayPreferences";
import { Outlines, PressRoom, Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { useTheme } from "@/ui/useTheme";

import { LicenseText } from "./Notice";

interface LibraryNoticeProps {
  name: string;
  license: string;
}

/** Packages under one licence, whose text opens below them. */
export function LibraryNotice({ name, license }: LibraryNoticeProps) {
  const [isOpen, setIsOpen] = useState(false);
  const { textSecondary } = useTheme();
  const Chevron = isOpen ? ChevronUp : ChevronDown;
  return (
    <View style={[styles.notice, { borderBottomColor: Outlines[useColorScheme()] }]}>
      <Pressable
        role="button"
        aria-expanded={isOpen}
        onPress={() => setIsOpen(!isOpen)}
        style={({ pressed }) => [styles.row, pressed && styles.pressed]}
      >
        <ThemedText type="small" numberOfLines={isOpen ? undefined : 2} style={styles.name}>
          {name}
        </ThemedText>
        <View aria-hidden>
          <Chevron size={20} color={textSecondary} />
        </View>
      </Pressable>
      {isOpen && <LicenseText>{joinLines(license)}</LicenseText>}
    </View>
  );
}

/** Licences are broken into lines of 80 letters, which would break again on a phone. */
function joinLines(text: string): string {
  return text.replace(/(.{55})\n(?=[a-z("'])(?!copyright [(\d])/gi, "$1 ");
}

const styles = StyleSheet.create({
  notice: { gap: Spacing.two, paddingBottom: Spacing.one, borderBottomWidth: 1 },
  row: {
    minHeight: 44,
    flexDirection: "row",
    alignItems: "center",
    gap: Spacing.two,
    ...PressRoom,
    paddingVertical: Spacing.one,
  },
  name: { flex: 1 },
  pressed: { opacity: 0.6 },
});
