import { Pressable, StyleSheet, View } from "react-native";

import { nameOrUsername } from "@/account/person";
import { useTranslation } from "@/backend/i18n";
import { openProfile } from "@/navigation/navigation";
import { Avatar } from "@/ui/Avatar";
import { SectionHeading } from "@/ui/SectionHeading";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { ThemedView } from "@/ui/ThemedView";

import type { ConversationMember } from "../conversations";

interface ChatMembersProps {
  members: readonly ConversationMember[];
  myUserId: string | undefined;
}

export function ChatMembers({ members, myUserId }: ChatMembersProps) {
  const { t } = useTranslation();
  return (
    <View>
      <SectionHeading>{t("chat.info.membersCount", { count: members.length })}</SectionHeading>
      {members.map((member) => (
        <MemberRow key={member.id} member={member} isMe={member.id === myUserId} />
      ))}
    </View>
  );
}

function MemberRow({ member, isMe }: { member: ConversationMember; isMe: boolean }) {
  const { t } = useTranslation();
  const { username, isAdmin } = member;
  const ownName = nameOrUsername(member);
  const name = isMe ? t("chat.info.you", { name: ownName }) : ownName;

  return (
    <Pressable
      role={isMe ? undefined : "link"}
      aria-label={isAdmin ? `${name}, ${t("chat.info.admin")}` : name}
      disabled={isMe}
      onPress={() => openProfile(username)}
      style={({ pressed }) => [styles.row, pressed && styles.pressed]}
    >
      <View aria-hidden>
        <Avatar url={member.avatarUrl} name={ownName} size={36} />
      </View>
      <View style={styles.text}>
        <ThemedText type="smallBold" numberOfLines={1}>
          {name}
        </ThemedText>
        <ThemedText type="small" themeColor="textSecondary" numberOfLines={1}>
          @{username}
        </ThemedText>
      </View>
      {isAdmin && (
        <ThemedView type="accentSurface" style={styles.tag}>
          <ThemedText type="small" themeColor="accent">
            {t("chat.info.admin")}
          </ThemedText>
        </ThemedView>
      )}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  row: {
    minHeight: 52,
    flexDirection: "row",
    alignItems: "center",
    gap: Spacing.three,
    paddingVertical: Spacing.one,
  },
  text: { flex: 1, minWidth: 0 },
  tag: { paddingHorizontal: Spacing.two, borderRadius: Spacing.two },
  pressed: { opacity: 0.7 },
});
