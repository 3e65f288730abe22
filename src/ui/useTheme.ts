import { useColorScheme } from "./displayPreferences";
import { Colors, type ThemePalette } from "./theme";

/** The palette in force; a component that asks for it follows its changes. */
export function useTheme(): ThemePalette {
  return Colors[useColorScheme()];
}
