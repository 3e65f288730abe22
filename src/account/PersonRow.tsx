import type { ReactNode } from "react";
import { Pressable, StyleSheet, View } from "react-native";

import { openProfile } from "@/navigation/navigation";
import { Avatar } from "@/ui/Avatar";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";

import { nameOrUsername, type Person } from "./person";

interface PersonRowProps {
  person: Person;
  /** What stands under the name in place of the username. */
  detail?: string;
  /** Buttons beside the person; on narrow screens they stand below. */
  actions?: ReactNode;
}

/** A person in a list of people. */
export function PersonRow({ person, detail, actions }: PersonRowProps) {
  const name = nameOrUsername(person);
  const { username } = person;

  return (
    <View style={styles.row}>
      <Pressable
        role="button"
        aria-label={name}
        onPress={() => openProfile(username)}
        style={({ pressed }) => [styles.person, pressed && styles.pressed]}
      >
        <View aria-hidden>
          <Avatar url={person.avatarUrl} name={name} size={44} />
        </View>
        <View style={styles.text}>
          <ThemedText type="smallBold" numberOfLines={1}>
            {name}
          </ThemedText>
          <ThemedText type="small" themeColor="textSecondary" numberOfLines={1}>
            {detail ?? `@${username}`}
          </ThemedText>
        </View>
      </Pressable>
      {actions && <View style={styles.actions}>{actions}</View>}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: "row", flexWrap: "wrap", alignItems: "center", gap: Spacing.two },
  person: {
    flexGrow: 1,
    flexShrink: 1,
    flexBasis: 160,
    minHeight: 44,
    flexDirection: "row",
    alignItems: "center",
    gap: Spacing.three,
  },
  text: { flex: 1 },
  actions: { flexDirection: "row", flexWrap: "wrap", gap: Spacing.two },
  pressed: { opacity: 0.7 },
});
