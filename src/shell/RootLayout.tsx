// What runs before anything is drawn, in this order: the device's store and the backend client, the crash
// reporter, the time zone in which the app was started.
import "@/backend/client";
import "@/crash/reporting";
import "@/ui/timeZone";

import * as NavigationBar from "expo-navigation-bar";
import { DarkTheme, DefaultTheme, type Theme, ThemeProvider } from "expo-router";
import * as SplashScreen from "expo-splash-screen";
import { useEffect } from "react";
import { Platform, StatusBar, StyleSheet } from "react-native";
import { GestureHandlerRootView } from "react-native-gesture-handler";

import { AuthProvider } from "@/account/AuthProvider";
import { AppUpdateProvider } from "@/navigation/AppUpdateProvider";
import { useColorScheme } from "@/ui/displayPreferences";
import { areBrandFontsLoaded, BODY_FONT, useBrandFonts } from "@/ui/fonts";
import type { ThemePalette } from "@/ui/theme";
import { useTheme } from "@/ui/useTheme";

import { RootNavigator } from "./RootNavigator";

void SplashScreen.preventAutoHideAsync();

/** Nothing is drawn, and the splash screen stays, until the brand fonts are there or have failed. */
export function RootLayout() {
  const scheme = useColorScheme();
  const palette = useTheme();
  const areFontsSettled = useBrandFonts();

  // Keeps the phone's own clock, signs and buttons readable on the app's background.
  useEffect(() => {
    StatusBar.setBarStyle(scheme === "dark" ? "light-content" : "dark-content");
    if (Platform.OS === "android") NavigationBar.setStyle(scheme === "dark" ? "light" : "dark");
  }, [scheme]);

  if (!areFontsSettled) return null;
  return (
    <GestureHandlerRootView style={styles.root}>
      <ThemeProvider value={toNavigationTheme(palette, scheme === "dark")}>
        <AuthProvider>
          <AppUpdateProvider>
            <RootNavigator />
          </AppUpdateProvider>
        </AuthProvider>
      </ThemeProvider>
    </GestureHandlerRootView>
  );
}

/** What the router draws itself (headers, tab bar, page backgrounds) in the app's colours. */
function toNavigationTheme(palette: ThemePalette, isDark: boolean): Theme {
  const base = isDark ? DarkTheme : DefaultTheme;
  const fontFamily = areBrandFontsLoaded() ? { fontFamily: BODY_FONT } : undefined;
  return {
    ...base,
    colors: {
      primary: palette.accent,
      background: palette.background,
      card: palette.background,
      text: palette.text,
      border: palette.border,
      notification: palette.accent,
    },
    fonts: {
      regular: { ...base.fonts.regular, ...fontFamily },
      medium: { ...base.fonts.medium, ...fontFamily },
      bold: { ...base.fonts.bold, ...fontFamily },
      heavy: { ...base.fonts.heavy, ...fontFamily },
    },
  };
}

const styles = StyleSheet.create({ root: { flex: 1 } });
