import ChevronRight from "lucide-react-native/icons/chevron-right";
import { type ReactNode, useEffectEvent, useLayoutEffect, useRef } from "react";
import { Pressable, ScrollView, StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { useTheme } from "@/ui/useTheme";

import { SHELF_PADDING, SPINE_GAP } from "./FilledShelf";
import { Shelf } from "./Shelf";
import { SPINE_MAX_HEIGHT } from "./spineRules";

/** How far each shelf was pushed, by key: a list forgets rows that are far away. */
export type ShelfOffsets = Map<string, number>;

interface ScrollShelfProps {
  name: string;
  /** How many books the shelf has in all, as the reader's region writes it. */
  count: string;
  /** There are more books than those shown. */
  hasMore: boolean;
  /** Shows the whole shelf. */
  onOpen: () => void;
  /** It holds covers, which need more room between them than spines. */
  isCovers?: boolean;
  startsAt?: number;
  onScrollTo?: (offset: number) => void;
  children: ReactNode;
}

/** A shelf with a name, whose books scroll sideways. */
export function ScrollShelf({
  name,
  count,
  hasMore,
  onOpen,
  isCovers = false,
  startsAt = 0,
  onScrollTo,
  children,
}: ScrollShelfProps) {
  const { t } = useTranslation();
  const { border, textSecondary } = useTheme();
  const view = useRef<ScrollView>(null);
  const returnToStart = useEffectEvent(() => {
    if (startsAt > 0) view.current?.scrollTo({ x: startsAt, animated: false });
  });
  useLayoutEffect(() => returnToStart(), []);

  return (
    <View style={styles.section}>
      <Pressable
        role="link"
        accessibilityHint={t("library.bookcase.openShelf", { shelf: name })}
        hitSlop={Spacing.one}
        onPress={onOpen}
        style={({ pressed }) => [styles.header, pressed && styles.pressed]}
      >
        <ThemedText type="smallBold" numberOfLines={1} style={styles.name}>
          {t("library.showing", { place: name, count })}
        </ThemedText>
        <View aria-hidden>
          <ChevronRight size={16} color={textSecondary} />
        </View>
      </Pressable>
      <Shelf>
        <ScrollView
          ref={view}
          horizontal
          keyboardShouldPersistTaps="handled"
          onScroll={onScrollTo && (({ nativeEvent }) => onScrollTo(nativeEvent.contentOffset.x))}
          scrollEventThrottle={100}
          showsHorizontalScrollIndicator={false}
          contentContainerStyle={[styles.row, isCovers && styles.covers]}
        >
          {children}
          {hasMore && (
            <Pressable
              role="button"
              aria-label={t("library.bookcase.seeAllLabel", { shelf: name })}
              onPress={onOpen}
              style={({ pressed }) => [
                styles.seeAll,
                { borderColor: border },
                pressed && styles.pressed,
              ]}
            >
              <ThemedText type="smallBold" themeColor="accent" style={styles.seeAllText}>
                {t("library.bookcase.seeAll")}
              </ThemedText>
            </Pressable>
          )}
        </ScrollView>
      </Shelf>
    </View>
  );
}

const styles = StyleSheet.create({
  section: { gap: Spacing.two },
  header: {
    minHeight: 32,
    maxWidth: "100%",
    alignSelf: "flex-start",
    flexDirection: "row",
    alignItems: "center",
    gap: Spacing.one,
  },
  name: { flexShrink: 1 },
  row: {
    minHeight: SPINE_MAX_HEIGHT,
    alignItems: "flex-end",
    gap: SPINE_GAP,
    paddingHorizontal: SHELF_PADDING,
  },
  covers: { gap: Spacing.three },
  seeAll: {
    minWidth: 64,
    height: SPINE_MAX_HEIGHT - 20,
    marginLeft: Spacing.two,
    paddingHorizontal: Spacing.two,
    justifyContent: "center",
    borderWidth: 1,
    borderStyle: "dashed",
    borderRadius: Spacing.one,
  },
  seeAllText: { textAlign: "center" },
  pressed: { opacity: 0.7 },
});
