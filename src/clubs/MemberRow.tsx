import type { TFunction } from "i18next";
import Ellipsis from "lucide-react-native/icons/ellipsis";
import { memo } from "react";
import { Pressable, StyleSheet, View } from "react-native";

import { avatarUrl } from "@/account/person";
import { useTranslation } from "@/backend/i18n";
import { joinParts } from "@/backend/text";
import { openProfile } from "@/navigation/navigation";
import { Avatar } from "@/ui/Avatar";
import { IconButton } from "@/ui/IconButton";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";

import type { ClubMember } from "./clubs";

export function nameOfMember({ profiles: profile }: ClubMember, t: TFunction): string {
  return profile ? profile.display_name || profile.username : t("clubs.unavailableMember");
}

interface MemberRowProps {
  member: ClubMember;
  /** Left out for members whom the reader can't manage. */
  onOptions?: (member: ClubMember) => void;
  isBusy: boolean;
}

export const MemberRow = memo(function MemberRow({ member, onOptions, isBusy }: MemberRowProps) {
  const { t } = useTranslation();
  const { role, profiles: profile } = member;
  const name = nameOfMember(member, t);

  return (
    <View style={styles.row}>
      <Pressable
        role="link"
        disabled={!profile}
        onPress={() => {
          if (profile) openProfile(profile.username);
        }}
        style={({ pressed }) => [styles.person, pressed && styles.pressed]}
      >
        <View aria-hidden>
          <Avatar url={avatarUrl(profile?.avatar_path)} name={name} size={40} />
        </View>
        <View style={styles.text}>
          <ThemedText type="smallBold" numberOfLines={1}>
            {name}
          </ThemedText>
          <ThemedText type="small" themeColor="textSecondary" numberOfLines={1}>
            {joinParts(t(`clubs.${role}`), profile && `@${profile.username}`)}
          </ThemedText>
        </View>
      </Pressable>
      {onOptions && (
        <IconButton
          icon={Ellipsis}
          label={t("clubs.memberOptions", { name })}
          onPress={() => onOptions(member)}
          disabled={isBusy}
          isPlain
        />
      )}
    </View>
  );
});

const styles = StyleSheet.create({
  row: { flexDirection: "row", alignItems: "center", marginRight: -Spacing.two },
  person: {
    flex: 1,
    minHeight: 60,
    flexDirection: "row",
    alignItems: "center",
    gap: Spacing.three,
  },
  text: { flex: 1 },
  pressed: { opacity: 0.7 },
});
