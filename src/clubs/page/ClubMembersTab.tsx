/*
 * Lists a club's members a hundred at a time and shares one menu between the rows. A row of a
 * member whom the reader may manage gets setOptionsOf as its handler; the member kept in that
 * state decides whether MemberMenu is rendered, and closing the menu sets it back to null.
 */
import { useState } from "react";
import { View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { Button } from "@/ui/Button";
import { useCounted } from "@/ui/formatLocale";

import { canManageMember, type ClubMember } from "../clubs";
import { ClubSectionTitle } from "../ClubSectionTitle";
import type { ClubPartProps } from "../clubView";
import { MemberRow } from "../MemberRow";
import { MemberMenu } from "./MemberMenu";

/** More rows at once would keep the reader waiting. */
const SHOWN_AT_ONCE = 100;

export function ClubMembersTab(part: ClubPartProps) {
  const { t } = useTranslation();
  const counted = useCounted();
  const [optionsOf, setOptionsOf] = useState<ClubMember | null>(null);
  // Grows by 100 with a press: of 250 members, 100 are shown, then 200, then all, when 300 exceeds
  // the length and the button goes away.
  const [shownCount, setShownCount] = useState(SHOWN_AT_ONCE);
  const { club, page, role } = part;
  // The reader's own row gets no options here, whatever canManageMember says of the roles.
  const canManage = (member: ClubMember) =>
    member.user_id !== club.userId && canManageMember(role, member.role);
  // Looked up by id on each render, so an open menu shows the member as the latest page has them,
  // with a changed role for instance. With no menu open the id is undefined and optionsMember ends
  // up null.
  const optionsId = optionsOf?.user_id;
  // Whoever is gone keeps the menu until it is closed: it tells why a change was refused.
  const optionsMember = page.members.find((member) => member.user_id === optionsId) ?? optionsOf;

  return (
    <View>
      <ClubSectionTitle title={t("clubs.memberCount", counted(page.members.length))} />
      {page.members.slice(0, shownCount).map((member) => (
        <MemberRow
          key={member.user_id}
          member={member}
          onOptions={canManage(member) ? setOptionsOf : undefined}
          isBusy={club.isBusy}
        />
      ))}
      {page.members.length > shownCount && (
        <Button
          label={t("book.showMore")}
          variant="secondary"
          onPress={() => setShownCount(shownCount + SHOWN_AT_ONCE)}
        />
      )}
      {optionsMember && (
        <MemberMenu {...part} member={optionsMember} onClose={() => setOptionsOf(null)} />
      )}
    </View>
  );
}
