import BookOpen from "lucide-react-native/icons/book-open";
import BookUser from "lucide-react-native/icons/book-user";
import Users from "lucide-react-native/icons/users";
import { StyleSheet, View } from "react-native";

import { Avatar } from "@/ui/Avatar";
import type { IconComponent } from "@/ui/Button";
import { useTheme } from "@/ui/useTheme";

import type { ConversationKind } from "./conversations";

interface ChatAvatarProps {
  kind: ConversationKind;
  title: string;
  /** The other person's photo, or the club's. */
  url: string | null;
  size: number;
}

/** Other kinds, also those that only a newer app knows, are people. */
const ICONS: Partial<Record<ConversationKind, IconComponent>> = {
  club: BookOpen,
  shared_read: BookUser,
};

export function ChatAvatar({ kind, title, url, size }: ChatAvatarProps) {
  const { accent, accentSurface } = useTheme();
  if (kind === "direct") return <Avatar url={url} name={title} size={size} />;

  const Icon = ICONS[kind] ?? Users;
  const frame = {
    width: size,
    height: size,
    borderRadius: size / (kind === "club" ? 4 : 2),
    backgroundColor: accentSurface,
  };
  const icon = (
    <View accessible role="img" aria-label={title} style={[styles.tile, frame]}>
      <Icon color={accent} size={Math.round(size * 0.46)} />
    </View>
  );
  return kind === "club" ? (
    <Avatar url={url} name={title} size={size} shape="rounded" fallback={icon} />
  ) : (
    icon
  );
}

const styles = StyleSheet.create({ tile: { justifyContent: "center", alignItems: "center" } });
