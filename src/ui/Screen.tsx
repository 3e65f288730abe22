import { BottomTabBarHeightContext } from "expo-router/js-tabs";
import { HeaderHeightContext } from "expo-router/react-navigation";
import { createContext, type ReactNode, use } from "react";
import { KeyboardAvoidingView, StyleSheet, View } from "react-native";
import { type Edge, SafeAreaView } from "react-native-safe-area-context";

import { useHeaderColumn } from "./browserPage";
import { PageMain } from "./PageMain";
import { PageScroll } from "./PageScroll";
import { MaxContentWidth, Spacing } from "./theme";
import { ThemedText } from "./ThemedText";
import { useTheme } from "./useTheme";

interface ScreenProps {
  children: ReactNode;
  title?: string;
  scroll?: boolean;
  /** Of the page's column, above which its header stands; `FormWidth` for fields and their buttons. */
  maxWidth?: number;
  /** Stays in place under the content. */
  footer?: ReactNode;
}

/** Set around pages that are dragged sideways, which a browser would take for its own step back. */
export const SidewaysDragContext = createContext(false);

/** Inside the tabs the tab bar already keeps the content clear of the bottom edge. */
export function useIsAboveTabBar(): boolean {
  return use(BottomTabBarHeightContext) !== undefined;
}

/** The frame of every page: one column, clear of the system bars and the keyboard. */
export function Screen({
  children,
  title,
  scroll = true,
  maxWidth = MaxContentWidth,
  footer,
}: ScreenProps) {
  const palette = useTheme();
  /** 0 without a navigation header, which would keep clear of the status bar. */
  const headerHeight = use(HeaderHeightContext) ?? 0;
  const isAboveTabBar = useIsAboveTabBar();
  const isDraggedSideways = use(SidewaysDragContext);
  useHeaderColumn(maxWidth);

  const edges: Edge[] = ["left", "right"];
  if (headerHeight === 0) edges.push("top");
  if (!isAboveTabBar) edges.push("bottom");

  const content = (
    <>
      {title && (
        <ThemedText type="subtitle" role="heading">
          {title}
        </ThemedText>
      )}
      {children}
    </>
  );

  return (
    <PageMain>
      <SafeAreaView edges={edges} style={[styles.page, !scroll && { maxWidth }]}>
        <KeyboardAvoidingView
          behavior="padding"
          keyboardVerticalOffset={headerHeight}
          style={styles.fill}
        >
          {scroll ? (
            <PageScroll
              style={[styles.scroller, isDraggedSideways && styles.draggedSideways]}
              // A mouse wheel turns beside the column too.
              contentContainerStyle={[styles.content, styles.column, { maxWidth }]}
            >
              {content}
            </PageScroll>
          ) : (
            <View style={[styles.fill, styles.content]}>{content}</View>
          )}
          {footer && (
            <View
              style={[styles.footer, styles.column, { maxWidth, borderTopColor: palette.border }]}
            >
              {footer}
            </View>
          )}
        </KeyboardAvoidingView>
      </SafeAreaView>
    </PageMain>
  );
}

const styles = StyleSheet.create({
  // The types leave out what only browsers know. The column stays under its header, with or without a scrollbar.
  scroller: { scrollbarGutter: "stable both-edges" } as object,
  draggedSideways: { touchAction: "pan-y pinch-zoom" } as object,
  page: { flex: 1, width: "100%" },
  column: { width: "100%", alignSelf: "center" },
  fill: { flex: 1 },
  content: { padding: Spacing.three, gap: Spacing.three },
  footer: {
    paddingHorizontal: Spacing.three,
    paddingVertical: Spacing.two,
    gap: Spacing.two,
    borderTopWidth: 1,
  },
});
