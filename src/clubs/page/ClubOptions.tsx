/*
 * Fills the screen's header with a chat button and a menu whose entries depend on the reader's
 * role. The entries are built anew on each render from the loaded page, and pressing one either
 * opens another page or calls show, which changes the view state that the club's screen holds.
 * Only the open state of the menu is kept here. The number of waiting requests is loaded apart
 * from the page and appears in the menu, in the button's label and in its badge.
 */
import { Stack } from "expo-router";
import BookOpen from "lucide-react-native/icons/book-open";
import Ellipsis from "lucide-react-native/icons/ellipsis";
import Flag from "lucide-react-native/icons/flag";
import LogOut from "lucide-react-native/icons/log-out";
import MessageCircle from "lucide-react-native/icons/message-circle";
import Settings from "lucide-react-native/icons/settings";
import { useState } from "react";
import { StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { getClubConversationId } from "@/chat/conversations";
import { openChatPage, openPage, useOwnPage } from "@/navigation/navigation";
import { ActionMenu, type MenuAction } from "@/ui/ActionMenu";
import { useFormatLocale } from "@/ui/formatLocale";
import { useLoad } from "@/ui/hooks";
import { IconButton } from "@/ui/IconButton";
import { LoadingIndicator } from "@/ui/LoadingIndicator";
import { Spacing } from "@/ui/theme";

import { canReportClub } from "../clubPage";
import { isStaffRole, removeClubMember } from "../clubs";
import type { ClubView } from "../clubView";
import { countClubRequests } from "../membership";
import type { ClubState } from "../useClub";

interface ClubOptionsProps {
  clubId: string;
  club: ClubState;
  /**
   * Merges changes into the shared view, so an entry names just the part it opens.
   */
  show: (changes: Partial<ClubView>) => void;
  isReportSent: boolean;
  /** Something is being saved or read again. */
  isWaiting: boolean;
}

/** The page's header, with the menu of what this reader can do with the club as a whole. */
export function ClubOptions({ clubId, club, show, isReportSent, isWaiting }: ClubOptionsProps) {
  const { t } = useTranslation();
  const locale = useFormatLocale();
  const [isOpen, setIsOpen] = useState(false);
  const { data: page, userId } = club;
  // Asked after an await in openChat, when the reader may already be on another page.
  const ownPage = useOwnPage();
  const role = page?.role ?? null;
  // A hook can't be called under a condition, so the check for staff sits inside the load: for
  // others the answer is 0 and countClubRequests isn't called. Until a first answer is there, the
  // default of 0 leaves out the badge and the note on requests.
  const { data: requestCount = 0 } = useLoad(
    async () => (isStaffRole(role) ? countClubRequests(clubId) : 0),
    [clubId, isStaffRole(role)],
    { on: "focus" },
  );

  const actions: MenuAction[] = [];
  // Puts an entry into the menu with its handler wrapped. The new onPress has to follow the
  // spread, or the action's own would replace it and the menu would stay open.
  const offer = (action: MenuAction) =>
    actions.push({
      ...action,
      onPress: () => {
        // The menu closes first, so that it doesn't stand over the page, form or dialog that the
        // action opens.
        setIsOpen(false);
        action.onPress();
      },
    });
  if (isStaffRole(role)) {
    offer({
      label: t("clubs.manageClub"),
      icon: Settings,
      description:
        requestCount > 0 ? t("clubs.requestsWaiting", { count: requestCount }) : undefined,
      onPress: () => openPage({ pathname: "/clubs/[clubId]/settings", params: { clubId } }),
    });
    // Changes the wording of the entry and nothing else: both labels open the same picker.
    const hasCurrent = page?.books.some(({ status }) => status === "current");
    offer({
      label: t(hasCurrent ? "clubs.replaceCurrent" : "clubs.chooseCurrent"),
      icon: BookOpen,
      onPress: () => show({ picker: "current" }),
    });
  }
  // The role is null for a visitor and also while no page is loaded, so the page is asked for as
  // well; otherwise canReportClub would be asked about a club that isn't there yet.
  if (page && canReportClub(role, isReportSent)) {
    offer({
      label: t("clubs.report"),
      icon: Flag,
      onPress: () => show({ isReporting: true }),
    });
  }
  // An owner finds no entry for leaving. The user id is needed since leaving is done by removing
  // oneself as a member.
  if (userId && role && role !== "owner") {
    offer({
      label: t("clubs.leave"),
      icon: LogOut,
      isDestructive: true,
      // Nobody is removed by this press: it puts a confirmation into the view, which carries the
      // removal along as its action.
      onPress: () =>
        show({
          confirmation: {
            message: t("clubs.leaveConfirm"),
            label: t("clubs.leave"),
            action: () => removeClubMember(clubId, userId),
            shouldExit: true,
            isDestructive: true,
          },
        }),
    });
  }

  // Run through club.run, so a conversation that can't be found is thrown as an error with a text
  // for the reader instead of being passed over in silence.
  async function openChat() {
    const conversationId = await getClubConversationId(clubId);
    if (!conversationId) throw new Error(t("clubs.unavailable"));
    // Without this, a slow answer would open the chat over whatever page the reader has gone to
    // meanwhile.
    if (!ownPage.isShown()) return;
    openChatPage(conversationId);
  }

  // The title carries the club's name once it is known, while headerTitle keeps the same fixed
  // words in the bar itself. Both header buttons are disabled while the club is busy, and the menu
  // button is left out when no entry was offered.
  return (
    <>
      <Stack.Screen
        options={{
          title: page?.club.name ?? t("tabs.clubs"),
          headerTitle: t("tabs.clubs"),
          headerRight: () => (
            <View style={styles.header}>
              {isWaiting && <LoadingIndicator />}
              {role && (
                <IconButton
                  icon={MessageCircle}
                  label={t("clubs.chat")}
                  onPress={() => void club.run(openChat, false)}
                  disabled={club.isBusy}
                  isPlain
                />
              )}
              {actions.length > 0 && (
                <IconButton
                  icon={Ellipsis}
                  label={
                    requestCount > 0
                      ? t("clubs.optionsWithRequests", { count: requestCount })
                      : t("clubs.manage")
                  }
                  onPress={() => setIsOpen(true)}
                  disabled={club.isBusy}
                  isPlain
                  badge={requestCount > 0 ? requestCount.toLocaleString(locale) : null}
                />
              )}
            </View>
          ),
        }}
      />
      <ActionMenu
        visible={isOpen}
        title={t("clubs.manage")}
        actions={actions}
        onClose={() => setIsOpen(false)}
      />
    </>
  );
}

const styles = StyleSheet.create({
  header: { flexDirection: "row", alignItems: "center", gap: Spacing.one },
});
