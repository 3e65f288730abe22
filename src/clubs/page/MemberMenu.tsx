import Shield from "lucide-react-native/icons/shield";
import User from "lucide-react-native/icons/user";
import UserMinus from "lucide-react-native/icons/user-minus";

import { useTranslation } from "@/backend/i18n";
import { ActionMenu, type MenuAction } from "@/ui/ActionMenu";

import { changeClubRole, type ClubMember, removeClubMember } from "../clubs";
import type { ClubPartProps } from "../clubView";
import { nameOfMember } from "../MemberRow";

interface MemberMenuProps extends Pick<ClubPartProps, "clubId" | "club" | "role" | "show"> {
  member: ClubMember;
  onClose: () => void;
}

/** What staff can do with a member whom they may manage. */
export function MemberMenu({ clubId, club, role, show, member, onClose }: MemberMenuProps) {
  const { t } = useTranslation();
  const { user_id: userId } = member;
  const isModerator = member.role === "moderator";

  const actions: MenuAction[] = [
    {
      label: t("clubs.removeMember"),
      icon: UserMinus,
      isDestructive: true,
      onPress: () => {
        onClose();
        show({
          confirmation: {
            message: t("clubs.removeMemberConfirm", { name: nameOfMember(member, t) }),
            label: t("clubs.removeMember"),
            action: () => removeClubMember(clubId, userId),
            isDestructive: true,
          },
        });
      },
    },
  ];
  if (role === "owner") {
    actions.unshift({
      label: t(isModerator ? "clubs.demote" : "clubs.promote"),
      icon: isModerator ? User : Shield,
      onPress: async () => {
        const nextRole = isModerator ? "member" : "moderator";
        if (await club.run(() => changeClubRole(clubId, userId, nextRole))) onClose();
      },
    });
  }

  return (
    <ActionMenu
      visible
      title={nameOfMember(member, t)}
      actions={actions}
      isBusy={club.isBusy}
      error={club.runError}
      onClose={() => {
        if (club.isBusy) return;
        onClose();
        club.clearRunError();
      }}
    />
  );
}
