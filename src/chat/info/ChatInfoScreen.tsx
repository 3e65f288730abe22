import { useLocalSearchParams } from "expo-router";
import BookUser from "lucide-react-native/icons/book-user";
import Pencil from "lucide-react-native/icons/pencil";
import User from "lucide-react-native/icons/user";
import Users from "lucide-react-native/icons/users";
import { useRef, useState } from "react";
import { StyleSheet, View } from "react-native";

import { useAuth } from "@/account/AuthProvider";
import { ifReadable } from "@/backend/calls";
import { useTranslation } from "@/backend/i18n";
import { isUuid } from "@/backend/readers";
import {
  openClubPage,
  openPage,
  openProfile,
  useClosePages,
  useOwnPage,
} from "@/navigation/navigation";
import { Button } from "@/ui/Button";
import { EmptyNote } from "@/ui/EmptyNote";
import { ErrorText } from "@/ui/ErrorText";
import { useLoad, useQuickChoice } from "@/ui/hooks";
import { LoadingOrError } from "@/ui/LoadingOrError";
import { Screen } from "@/ui/Screen";
import { SwitchRow } from "@/ui/SwitchRow";
import { FormWidth, Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";

import { notifyChatStateChanged } from "../changes";
import { ChatAvatar } from "../ChatAvatar";
import {
  addGroupMembers,
  type ConversationDetails,
  getConversation,
  getConversationMembers,
  renameGroup,
  setConversationMuted,
} from "../conversations";
import { chatPhoto, chatTitle } from "../identity";
import { getSharedReadLocks } from "../locks";
import { useClubPhotos } from "../useClubPhotos";
import { AddFriends } from "./AddFriends";
import { LeaveGroup, PersonSafety } from "./ChatEndings";
import { ChatMembers } from "./ChatMembers";
import { ChatStorageCard } from "./ChatStorageCard";
import { GroupNameForm } from "./GroupNameForm";

/** Null when there is no such chat for this reader. A club's members stand on the club's page. */
async function readChatInfo(id: string) {
  const details = isUuid(id) ? await getConversation(id) : null;
  if (!details) return null;
  const [members, locks] = await Promise.all([
    details.kind === "club" ? [] : getConversationMembers(id),
    // Only the way to the read's page hangs on this.
    details.kind === "shared_read" ? ifReadable(() => getSharedReadLocks(id)) : null,
  ]);
  return { details, members, sharedReadId: locks?.sharedReadId ?? null };
}

/** Who is in a chat, and what the reader may do with it. */
export function ChatInfoScreen() {
  const { conversationId: id } = useLocalSearchParams<{ conversationId: string }>();
  const { t } = useTranslation();
  const userId = useAuth().session?.user.id;
  const closePages = useClosePages();
  const page = useOwnPage();
  const isThere = useRef(false);
  const info = useLoad(
    async () => {
      const read = await readChatInfo(id);
      // Whoever comes back from leaving its club or shared read has lost the chat, too. Its own page knows what to do.
      if (isThere.current && !read) page.close();
      isThere.current = read !== null;
      return read;
    },
    [id],
    { fallback: t("chat.conversation.loadFailed") },
  );

  if (!info.data) {
    return (
      <Screen maxWidth={FormWidth}>
        {info.data === null ? (
          <EmptyNote>{t("chat.conversation.notFound")}</EmptyNote>
        ) : (
          <LoadingOrError error={info.error} onRetry={() => void info.reload()} />
        )}
      </Screen>
    );
  }
  const { details, members, sharedReadId } = info.data;
  const { kind, other } = details;
  const leavePages = () => page.isShown() && closePages("chat/[conversationId]", id, "/messages");

  return (
    <Screen maxWidth={FormWidth}>
      <ChatHero
        details={details}
        onRename={async (name) => {
          await renameGroup(id, name);
          notifyChatStateChanged();
          await info.reload();
        }}
      />
      <ErrorText message={info.error} />
      <ChatLink details={details} sharedReadId={sharedReadId} />
      <MuteSwitch
        details={details}
        onSaved={(isMuted) =>
          info.update((last) => last && { ...last, details: { ...last.details, isMuted } })
        }
      />
      <ChatStorageCard
        use={{
          bytes: details.storageBytes,
          limitBytes: details.storageLimitBytes,
          hasRemovedMessages: details.hasRemovedMessages,
        }}
      />
      {kind === "club" ? (
        <ThemedText type="small" themeColor="textSecondary">
          {t("chat.info.clubMembersHint")}
        </ThemedText>
      ) : (
        <ChatMembers members={members} myUserId={userId} />
      )}
      {kind === "group" && details.isAdmin && userId && (
        <AddFriends
          userId={userId}
          memberIds={new Set(members.map((member) => member.id))}
          onAdd={async (ids) => {
            await addGroupMembers(id, ids);
            await info.reload();
          }}
        />
      )}
      {kind === "group" && <LeaveGroup conversationId={id} onOver={leavePages} />}
      {kind === "direct" && other && <PersonSafety person={other} onOver={leavePages} />}
    </Screen>
  );
}

interface ChatHeroProps {
  details: ConversationDetails;
  onRename: (name: string) => Promise<void>;
}

/** Which chat it is. A group's admins can name it. */
function ChatHero({ details, onRename }: ChatHeroProps) {
  const { t } = useTranslation();
  const [isRenaming, setIsRenaming] = useState(false);
  const { kind, name, clubId, other, memberCount } = details;
  const clubPhotoUrl = useClubPhotos([clubId]).get(clubId ?? "") ?? null;
  const title = chatTitle(details);

  function getSubtitle(): string | null {
    if (kind === "direct") return other && `@${other.username}`;
    if (kind === "club") return t("chat.inbox.kind.club");
    return t("chat.conversation.members", { count: memberCount });
  }

  return (
    <>
      <View style={styles.hero}>
        <View aria-hidden>
          <ChatAvatar kind={kind} title={title} url={chatPhoto(details, clubPhotoUrl)} size={72} />
        </View>
        {!isRenaming && (
          <>
            <ThemedText type="subtitle" role="heading" style={styles.title}>
              {title}
            </ThemedText>
            <ThemedText type="small" themeColor="textSecondary">
              {getSubtitle()}
            </ThemedText>
          </>
        )}
        {kind === "group" && details.isAdmin && !isRenaming && (
          <Button
            label={t("chat.info.rename")}
            icon={Pencil}
            variant="ghost"
            size="small"
            onPress={() => setIsRenaming(true)}
          />
        )}
      </View>
      {isRenaming && (
        <GroupNameForm name={name ?? ""} onSave={onRename} onClose={() => setIsRenaming(false)} />
      )}
    </>
  );
}

interface ChatLinkProps {
  details: ConversationDetails;
  sharedReadId: string | null;
}

/** To the person, the club or the shared read that the chat belongs to. */
function ChatLink({ details: { kind, other, clubId }, sharedReadId }: ChatLinkProps) {
  const { t } = useTranslation();
  if (kind === "direct" && other) {
    return (
      <Button
        label={t("chat.info.viewProfile")}
        icon={User}
        variant="secondary"
        onPress={() => openProfile(other.username)}
      />
    );
  }
  if (kind === "club" && clubId) {
    return (
      <Button
        label={t("chat.info.openClub")}
        icon={Users}
        variant="secondary"
        onPress={() => openClubPage(clubId)}
      />
    );
  }
  if (sharedReadId) {
    return (
      <Button
        label={t("chat.info.openSharedRead")}
        icon={BookUser}
        variant="secondary"
        onPress={() =>
          openPage({ pathname: "/read-together/[sharedReadId]", params: { sharedReadId } })
        }
      />
    );
  }
  return null;
}

interface MuteSwitchProps {
  details: ConversationDetails;
  onSaved: (isMuted: boolean) => void;
}

function MuteSwitch({ details, onSaved }: MuteSwitchProps) {
  const { t } = useTranslation();
  const mute = useQuickChoice(details.isMuted, async (isMuted) => {
    await setConversationMuted(details.id, isMuted);
    onSaved(isMuted);
    notifyChatStateChanged();
  });
  return (
    <View>
      <SwitchRow
        label={t("chat.info.mute")}
        help={t("chat.info.muteHint")}
        isOn={mute.value}
        onChange={mute.choose}
      />
      <ErrorText message={mute.error} />
    </View>
  );
}

const styles = StyleSheet.create({
  hero: { alignItems: "center", gap: Spacing.one },
  title: {
    alignSelf: "stretch",
    fontSize: 24,
    lineHeight: 32,
    textAlign: "center",
    marginTop: Spacing.two,
  },
});
