/*
 * Draws the given avatar at a fixed size inside a ring that shows the theme's accent only while
 * focused.
 */
import { StyleSheet, View } from "react-native";

import { Avatar } from "@/ui/Avatar";
import { useTheme } from "@/ui/useTheme";

import type { MyAvatar } from "./useMyAvatar";

interface MyAvatarIconProps extends MyAvatar {
  isFocused: boolean;
}

/** The reader's photo in place of the Profile tab's icon. */
export function MyAvatarIcon({ isFocused, ...avatar }: MyAvatarIconProps) {
  const { accent } = useTheme();
  // Unfocused, the border turns transparent but keeps its width, so the icon doesn't shift.
  return (
    <View aria-hidden style={[styles.ring, { borderColor: isFocused ? accent : "transparent" }]}>
      <Avatar {...avatar} size={26} />
    </View>
  );
}

/**
 * Avatar 26 plus padding 2 and borders 4 makes 32; half is the radius, 16.
 */
const styles = StyleSheet.create({
  ring: { padding: 1, borderWidth: 2, borderRadius: 16 },
});
