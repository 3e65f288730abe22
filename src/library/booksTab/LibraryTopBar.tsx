import ChevronDown from "lucide-react-native/icons/chevron-down";
import NotebookPen from "lucide-react-native/icons/notebook-pen";
import PanelLeft from "lucide-react-native/icons/panel-left";
import Plus from "lucide-react-native/icons/plus";
import { Pressable, StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { openPage } from "@/navigation/navigation";
import { Button } from "@/ui/Button";
import { useFormatLocale } from "@/ui/formatLocale";
import { IconButton } from "@/ui/IconButton";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { useTheme } from "@/ui/useTheme";

interface LibraryTopBarProps {
  /** The shown place or list. */
  placeName: string;
  /** How many books it holds, once that is known. */
  count: number | undefined;
  onOpenPanel: () => void;
  onAdd: () => void;
}

/** Says what is shown, and leads to other places, to the notes and to more books. */
export function LibraryTopBar({ placeName, count, onOpenPanel, onAdd }: LibraryTopBarProps) {
  const { t } = useTranslation();
  const locale = useFormatLocale();
  const { textSecondary } = useTheme();

  return (
    <View>
      <View style={styles.bar}>
        <IconButton
          icon={PanelLeft}
          label={t("library.panel.open", { place: placeName })}
          onPress={onOpenPanel}
        />
        <ThemedText type="subtitle" role="heading" numberOfLines={1} style={styles.title}>
          {t("tabs.library")}
        </ThemedText>
        <View style={styles.actions}>
          <IconButton
            icon={NotebookPen}
            label={t("library.notes.my.title")}
            onPress={() => openPage("/notes")}
            isPlain
          />
          <Button label={t("library.addShort")} icon={Plus} size="small" onPress={onAdd} />
        </View>
      </View>
      {/* A second way to the panel for a finger; the button above serves everyone else. */}
      <Pressable
        accessible={false}
        tabIndex={-1}
        onPress={onOpenPanel}
        hitSlop={Spacing.one}
        style={styles.showing}
      >
        <ThemedText
          type="small"
          themeColor="textSecondary"
          numberOfLines={1}
          style={styles.placeName}
        >
          {placeName}
        </ThemedText>
        {count !== undefined && (
          // Apart from the name, which is cut when it is long.
          <ThemedText type="small" themeColor="textSecondary" style={styles.count}>
            {t("library.showing", { place: "", count: count.toLocaleString(locale) })}
          </ThemedText>
        )}
        <View aria-hidden style={styles.chevron}>
          <ChevronDown size={14} color={textSecondary} />
        </View>
      </Pressable>
    </View>
  );
}

const styles = StyleSheet.create({
  bar: { flexDirection: "row", flexWrap: "wrap", alignItems: "center", gap: Spacing.two },
  // Where large letters leave less than this, the actions go to a line of their own.
  title: { flexGrow: 1, flexShrink: 1, flexBasis: 90, fontSize: 28, lineHeight: 34 },
  actions: { flexDirection: "row", gap: Spacing.two, marginLeft: "auto" },
  showing: {
    maxWidth: "100%",
    alignSelf: "flex-start",
    flexDirection: "row",
    alignItems: "center",
    // Under the title.
    paddingLeft: 44 + Spacing.two,
  },
  placeName: { flexShrink: 1 },
  count: { flexShrink: 0 },
  chevron: { marginLeft: Spacing.half },
});
