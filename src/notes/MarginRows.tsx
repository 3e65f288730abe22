import type { ReactNode } from "react";
import { StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { useTextRoom } from "@/ui/displayPreferences";
import { useFormatLocale } from "@/ui/formatLocale";
import { TextLink } from "@/ui/TextLink";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { useTheme } from "@/ui/useTheme";

import type { NoteOrder } from "./NoteViewControls";
import { useOpener } from "./useOpener";

interface EntryRowProps {
  order: NoteOrder;
  page: number | null;
  /** Only the first entry without a page says so. */
  isFirstUnpaged: boolean;
  children: ReactNode;
}

/** An entry beside its page; in any other order than that of the pages, below a line. */
export function EntryRow({ order, page, isFirstUnpaged, children }: EntryRowProps) {
  const { t } = useTranslation();
  const { border } = useTheme();
  const pageLabel = usePageLabel();
  if (order === "newest") {
    return <View style={[styles.entry, { borderTopColor: border }]}>{children}</View>;
  }
  const noPage = isFirstUnpaged ? t("library.notes.bookPage.noPage") : "";
  return (
    <Margin
      label={page === null ? noPage : pageLabel(page)}
      kind={page === null ? "unpaged" : "entry"}
    >
      {children}
    </Margin>
  );
}

interface PlaceRowProps {
  page: number;
  /** Null while an entry is being written here. */
  onAdd: (() => void) | null;
  children: ReactNode;
}

/** Where the reader is in the book, among the pages of the notes. */
export function PlaceRow({ page, onAdd, children }: PlaceRowProps) {
  const { t } = useTranslation();
  const locale = useFormatLocale();
  const pageLabel = usePageLabel();
  const [returnFocus, open] = useOpener();
  return (
    <Margin label={pageLabel(page)} kind="place">
      <View>
        <ThemedText type="smallBold">{t("library.notes.bookPage.youAreHere")}</ThemedText>
        {onAdd && (
          <TextLink
            ref={returnFocus}
            label={t("library.notes.bookPage.addHere")}
            accessibilityLabel={t("library.notes.bookPage.addHereLabel", {
              page: page.toLocaleString(locale),
            })}
            onPress={() => open(onAdd)}
          />
        )}
      </View>
      {children}
    </Margin>
  );
}

function usePageLabel(): (page: number) => string {
  const { t } = useTranslation();
  const locale = useFormatLocale();
  return (page) => t("library.notes.page", { page: page.toLocaleString(locale) });
}

interface MarginProps {
  label: string;
  kind: "place" | "entry" | "unpaged";
  children: ReactNode;
}

const LABEL_COLORS = { place: "text", entry: "accent", unpaged: "textSecondary" } as const;

/** The page, a line down the margin with a dot on it, and what stands beside. */
function Margin({ label, kind, children }: MarginProps) {
  const palette = useTheme();
  const width = LABEL_WIDTH * useTextRoom();
  const dot =
    kind === "place"
      ? [styles.placeDot, { backgroundColor: palette.accent }]
      : [
          styles.ring,
          { backgroundColor: palette.background },
          { borderColor: palette[LABEL_COLORS[kind]] },
        ];
  return (
    <View style={styles.row}>
      <ThemedText
        type="smallBold"
        themeColor={LABEL_COLORS[kind]}
        style={[styles.label, { width }]}
      >
        {label}
      </ThemedText>
      <View aria-hidden style={styles.rail}>
        <View style={[styles.rule, { backgroundColor: palette.border }]} />
        <View style={dot} />
      </View>
      <View style={styles.body}>{children}</View>
    </View>
  );
}

const LABEL_WIDTH = 52;
const RAIL_WIDTH = 14;

const styles = StyleSheet.create({
  row: { flexDirection: "row", gap: Spacing.two },
  label: { textAlign: "right" },
  rail: { width: RAIL_WIDTH, alignItems: "center" },
  rule: { position: "absolute", top: 0, bottom: 0, width: 2 },
  // Each dot stands in the middle of the label's line, which is 20 high.
  ring: { width: 10, height: 10, marginTop: 5, borderWidth: 2, borderRadius: 5 },
  placeDot: { width: RAIL_WIDTH, height: RAIL_WIDTH, marginTop: 3, borderRadius: RAIL_WIDTH / 2 },
  // Inside the row, so that the line has no gaps.
  body: { flex: 1, minWidth: 0, gap: Spacing.two, paddingBottom: Spacing.four },
  entry: { paddingVertical: Spacing.three, borderTopWidth: StyleSheet.hairlineWidth },
});
