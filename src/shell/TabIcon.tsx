import { createContext, type ReactNode, use } from "react";
import { type ColorValue, StyleSheet, View } from "react-native";
import Svg, { Path } from "react-native-svg";

/** Off where a tab's icon is shown outside the tab bar, without the mark under it. */
export const TabIconMarkContext = createContext(true);

interface TabIconProps {
  children: ReactNode;
  isFocused: boolean;
  color: ColorValue;
}

/** A tab's icon with a small wave under it while its tab is shown. */
export function TabIcon({ children, isFocused, color }: TabIconProps) {
  if (!use(TabIconMarkContext)) return children;

  return (
    <View style={styles.column}>
      {children}
      <View style={styles.mark} aria-hidden>
        {isFocused && (
          <Svg viewBox="0 0 72 16" width={22} height={5}>
            <Path
              d="M4 12 Q20 3 36 12 Q52 3 68 12"
              stroke={color}
              strokeWidth={7}
              strokeLinecap="round"
              fill="none"
            />
          </Svg>
        )}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  // A press would be lost with the icon under it, which gives way to the reader's photo.
  column: { alignItems: "center", gap: 3, pointerEvents: "none" },
  mark: { width: 22, height: 5 },
});
