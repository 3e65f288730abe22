import LogIn from "lucide-react-native/icons/log-in";
import Plus from "lucide-react-native/icons/plus";
import X from "lucide-react-native/icons/x";
import { useState } from "react";
import { StyleSheet, View } from "react-native";

import { useAuth } from "@/account/AuthProvider";
import { useTranslation } from "@/backend/i18n";
import { useNextMeeting } from "@/meetings/NextMeetingCard";
import { useHandedOver } from "@/navigation/useHandedOver";
import { FindPeople } from "@/people/FindPeople";
import { ActionMenu } from "@/ui/ActionMenu";
import { EmptyNote } from "@/ui/EmptyNote";
import { ErrorText } from "@/ui/ErrorText";
import { useLoad, useWaitForPart } from "@/ui/hooks";
import { IconButton } from "@/ui/IconButton";
import { PageScroll } from "@/ui/PageScroll";
import { PlaceholderBlock } from "@/ui/PlaceholderBlock";
import { Screen } from "@/ui/Screen";
import { TabHeader } from "@/ui/TabHeader";
import { FormWidth, Spacing } from "@/ui/theme";
import { useBackAction } from "@/ui/useBackAction";
import { ViewTabs } from "@/ui/ViewTabs";

import { getMyClubs } from "../clubs";
import { cleanInviteCode } from "../inviteCodes";
import { ClubDirectory } from "./ClubDirectory";
import { ClubForm } from "./ClubForm";
import { ClubInvitations } from "./ClubInvitations";
import { ClubsPlaceholder } from "./ClubsPlaceholder";
import { JoinClubForm } from "./JoinClubForm";
import { MyClubs } from "./MyClubs";
import { useClubDirectory } from "./useClubDirectory";
import { useClubForms } from "./useClubForms";
import { useClubInvitations } from "./useClubInvitations";

const VIEWS = ["mine", "directory", "people"] as const;
type ClubsTabView = (typeof VIEWS)[number];

/** The start of the Clubs tab. Nothing of one reader stays when another signs in. */
export function ClubsScreen() {
  const { t } = useTranslation();
  const userId = useAuth().session?.user.id;
  if (userId) return <ClubsPage key={userId} userId={userId} />;
  return (
    <Screen>
      <TabHeader title={t("tabs.clubs")} />
      <EmptyNote>{t("clubs.guest")}</EmptyNote>
    </Screen>
  );
}

function ClubsPage({ userId }: { userId: string }) {
  const { t } = useTranslation();
  const [view, setView] = useState<ClubsTabView>("mine");
  const [friendLink, setFriendLink] = useState<{ code: string }>();
  const clubs = useLoad(getMyClubs, [], { on: "focus" });
  const nextMeeting = useNextMeeting(userId);
  const invitations = useClubInvitations();
  const directory = useClubDirectory(view === "directory" || clubs.data?.length === 0);
  const forms = useClubForms();
  const isWaiting = useWaitForPart(
    !invitations.isKnown || !nextMeeting.isKnown,
    clubs.data !== undefined || clubs.error !== null,
  );

  function showView(next: ClubsTabView) {
    setView(next);
    if (next !== "people") setFriendLink(undefined);
  }
  useBackAction(view !== "mine" && !forms.shownForm, () => showView("mine"));
  useHandedOver(["view", "friend", "join"], ({ view: name, friend, join }) => {
    const handedView = VIEWS.find((one) => one === name);
    if (handedView) showView(handedView);
    if (friend) setFriendLink({ code: friend });
    const inviteCode = cleanInviteCode(join);
    if (inviteCode) forms.openInvite(inviteCode);
  });

  if (forms.shownForm) return <ClubForms forms={forms} />;
  return (
    <Screen scroll={false}>
      <TabHeader title={t("tabs.clubs")}>
        <AddClubMenu onOpen={forms.open} />
      </TabHeader>
      <Notices texts={forms.notices} onClose={forms.clearNotices} />
      {isWaiting ? (
        <>
          <PlaceholderBlock height={52} radius={Spacing.three} />
          <ClubsPlaceholder />
        </>
      ) : (
        <>
          <ClubInvitations {...invitations} />
          <ViewTabs
            value={view}
            options={[
              { value: "mine", label: t("clubs.directory.myClubs") },
              { value: "directory", label: t("clubs.directory.title") },
              { value: "people", label: t("clubs.people.title") },
            ]}
            onChange={showView}
          />
          {view === "mine" && (
            <MyClubs
              {...clubs}
              reload={() => Promise.all([clubs.reload(), invitations.reload()])}
              nextMeeting={nextMeeting}
              suggestions={directory.clubs.items ?? []}
              onExplore={() => showView("directory")}
              onCreate={() => forms.open("create")}
              onJoin={() => forms.open("join")}
            />
          )}
          {view === "directory" && <ClubDirectory {...directory} />}
          {view === "people" && (
            <PageScroll style={styles.people} contentContainerStyle={styles.peopleContent}>
              <FindPeople friendLink={friendLink} />
            </PageScroll>
          )}
        </>
      )}
    </Screen>
  );
}

function ClubForms({ forms }: { forms: ReturnType<typeof useClubForms> }) {
  const { t } = useTranslation();
  const { shownForm, create, invite, changeCode, join, close } = forms;
  return (
    <Screen maxWidth={FormWidth}>
      <TabHeader title={t(shownForm === "create" ? "clubs.createTitle" : "clubs.joinCode")} />
      {shownForm === "create" ? (
        <ClubForm form={create} onCancel={close} />
      ) : (
        <JoinClubForm
          {...invite}
          onChange={changeCode}
          onSubmit={() => void join.run()}
          onCancel={close}
          isBusy={join.isBusy}
          error={join.error}
        />
      )}
    </Screen>
  );
}

function AddClubMenu({ onOpen }: { onOpen: (form: "create" | "join") => void }) {
  const { t } = useTranslation();
  const [isOpen, setIsOpen] = useState(false);
  const open = (form: "create" | "join") => () => {
    setIsOpen(false);
    onOpen(form);
  };
  return (
    <>
      <IconButton icon={Plus} label={t("clubs.addMenu")} onPress={() => setIsOpen(true)} />
      <ActionMenu
        visible={isOpen}
        title={t("clubs.addMenu")}
        actions={[
          { label: t("clubs.createTitle"), icon: Plus, onPress: open("create") },
          { label: t("clubs.joinCode"), icon: LogIn, onPress: open("join") },
        ]}
        onClose={() => setIsOpen(false)}
      />
    </>
  );
}

/** Stays until the reader closes it: what it tells of happened while another page opened. */
function Notices({ texts, onClose }: { texts: readonly string[]; onClose: () => void }) {
  const { t } = useTranslation();
  if (texts.length === 0) return null;
  return (
    <View style={styles.notices}>
      <View style={styles.noticeTexts}>
        {texts.map((text) => (
          <ErrorText key={text} message={text} />
        ))}
      </View>
      <IconButton icon={X} label={t("common.close")} onPress={onClose} isPlain />
    </View>
  );
}

const styles = StyleSheet.create({
  notices: { flexDirection: "row", alignItems: "center", gap: Spacing.two },
  noticeTexts: { flex: 1, gap: Spacing.two },
  // Reaches to the page's edges, so that nothing is cut off beside it.
  people: { flex: 1, margin: -Spacing.three },
  peopleContent: { padding: Spacing.three, gap: Spacing.three },
});
