import { Pressable, StyleSheet, View } from "react-native";

import type { Person } from "@/account/person";
import { openProfile } from "@/navigation/navigation";
import { Avatar } from "@/ui/Avatar";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";

interface WriterLineProps {
  /** Null when the writer is hidden from the reader, or gone: there is no profile to open then. */
  person: Person | null;
  name: string;
  /** What the first line says instead of the name. */
  title?: string;
  date: string;
  avatarSize: number;
}

/** Who wrote something that others read, and when. */
export function WriterLine({ person, name, title = name, date, avatarSize }: WriterLineProps) {
  const content = (
    <>
      <View aria-hidden>
        <Avatar url={person?.avatarUrl ?? null} name={name} size={avatarSize} />
      </View>
      <View style={styles.text}>
        <ThemedText type="smallBold" numberOfLines={1}>
          {title}
        </ThemedText>
        <ThemedText type="small" themeColor="textSecondary" numberOfLines={1}>
          {date}
        </ThemedText>
      </View>
    </>
  );

  if (!person) return <View style={styles.writer}>{content}</View>;
  const { username } = person;
  return (
    <Pressable
      role="link"
      onPress={() => openProfile(username)}
      style={({ pressed }) => [styles.writer, pressed && styles.pressed]}
    >
      {content}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  writer: { flex: 1, minHeight: 44, flexDirection: "row", alignItems: "center", gap: Spacing.two },
  text: { flex: 1 },
  pressed: { opacity: 0.7 },
});
