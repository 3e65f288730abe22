import { router, Stack, useLocalSearchParams } from "expo-router";
import { View } from "react-native";

import { useAuth } from "@/account/AuthProvider";
import type { Person } from "@/account/person";
import { useTranslation } from "@/backend/i18n";
import { isUuid } from "@/backend/readers";
import { getWorkSummaries } from "@/catalog/works";
import { FriendPicker } from "@/chat/new/FriendPicker";
import { useOwnPage } from "@/navigation/navigation";
import { getConnections } from "@/people/relationships";
import { Button } from "@/ui/Button";
import { EmptyNote } from "@/ui/EmptyNote";
import { ErrorText } from "@/ui/ErrorText";
import { useLoad } from "@/ui/hooks";
import { LoadingOrError } from "@/ui/LoadingOrError";
import { Screen } from "@/ui/Screen";
import { SectionHeading } from "@/ui/SectionHeading";
import { TextField } from "@/ui/TextField";
import { FormWidth } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { useForm } from "@/ui/useForm";

import { SHARED_READ_MAX_MEMBERS, SHARED_READ_TITLE_MAX_LENGTH } from "../records";
import { getSharedRead, inviteToSharedRead, startBuddyRead } from "../sharedReads";

/** What friends are picked for. */
interface RaftPlan {
  workId: string;
  /** The raft that they are invited into; null for a new one. */
  sharedReadId: string | null;
  heading: string;
  friends: Person[];
  /** How many can be picked. */
  slots: number;
}

/** Starts a raft on a book; with a raft's id it invites more friends into that one. */
export function StartBuddyReadScreen() {
  const { t } = useTranslation();
  const { workId, sharedReadId } = useLocalSearchParams<{
    workId?: string;
    sharedReadId?: string;
  }>();
  const userId = useAuth().session?.user.id;
  const {
    data: plan,
    error,
    reload,
  } = useLoad(async () => {
    if (!userId) return null;
    return sharedReadId ? planInvitation(userId, sharedReadId) : planRaft(userId, workId);
  }, [userId, workId, sharedReadId]);
  const title = t(sharedReadId ? "sharedReads.start.inviteTitle" : "sharedReads.start.title");
  const missing = userId
    ? t(sharedReadId ? "sharedReads.missing" : "sharedReads.errors.unavailable")
    : t("profile.guest");

  return (
    <>
      <Stack.Screen options={{ title }} />
      {plan ? (
        <RaftForm plan={plan} reload={reload} />
      ) : (
        <Screen maxWidth={FormWidth}>
          {plan === null && !error ? (
            <EmptyNote>{missing}</EmptyNote>
          ) : (
            <LoadingOrError error={error} onRetry={() => void reload()} />
          )}
        </Screen>
      )}
    </>
  );
}

/** Null when there is no such book. */
async function planRaft(userId: string, workId: string | undefined): Promise<RaftPlan | null> {
  const [friends, [work]] = await Promise.all([
    getConnections(userId, "friends"),
    getWorkSummaries(isUuid(workId) ? [workId] : []),
  ]);
  if (!work) return null;
  const slots = SHARED_READ_MAX_MEMBERS - 1;
  return { workId: work.workId, sharedReadId: null, heading: work.title, friends, slots };
}

async function planInvitation(userId: string, sharedReadId: string): Promise<RaftPlan | null> {
  const [friends, read] = await Promise.all([
    getConnections(userId, "friends"),
    getSharedRead(sharedReadId),
  ]);
  if (!read) return null;
  const memberIds = new Set(read.members.map((member) => member.userId));
  return {
    workId: read.workId,
    sharedReadId,
    heading: read.title ?? read.bookTitle,
    friends: friends.filter(({ id }) => !memberIds.has(id)),
    slots: read.openSlots,
  };
}

function RaftForm({ plan, reload }: { plan: RaftPlan; reload: () => Promise<void> }) {
  const { t } = useTranslation();
  const { workId, sharedReadId, friends, slots } = plan;
  const page = useOwnPage();
  // Somebody may have left the reader's friends since.
  const stillFriends = (ids: string[]) =>
    ids.filter((id) => friends.some((friend) => friend.id === id));
  const form = useForm({
    key: `raft ${sharedReadId ?? workId}`,
    initial: { name: "", pickedIds: [] as string[] },
    async send({ id, values: { name, pickedIds } }) {
      const friendIds = stillFriends(pickedIds);
      try {
        if (!sharedReadId) return await startBuddyRead(id, workId, friendIds, name);
        await inviteToSharedRead(sharedReadId, friendIds);
        return sharedReadId;
      } catch (failure) {
        // Perhaps since who can be invited is no longer what the page shows.
        await reload();
        throw failure;
      }
    },
    // The raft's page takes the place of this one.
    onSent(raftId) {
      if (sharedReadId && router.canGoBack()) page.close();
      else
        page.replace({
          pathname: "/read-together/[sharedReadId]",
          params: { sharedReadId: raftId },
        });
    },
  });
  const friendIds = stillFriends(form.values.pickedIds);
  const isFull = friendIds.length >= slots;

  function toggle(id: string) {
    const others = friendIds.filter((other) => other !== id);
    if (others.length < friendIds.length) form.change({ pickedIds: others });
    else if (!isFull) form.change({ pickedIds: [...friendIds, id] });
  }

  const inviteLabel =
    friendIds.length > 0
      ? t("sharedReads.start.invite", { count: friendIds.length })
      : t("sharedReads.start.inviteNone");
  const footer = (
    <>
      {friends.length > 0 && isFull && (
        <ThemedText type="small" themeColor="textSecondary" aria-live="polite">
          {t("sharedReads.start.full")}
        </ThemedText>
      )}
      <ErrorText message={form.error} />
      <Button
        label={sharedReadId ? inviteLabel : t("sharedReads.start.submit")}
        disabled={friendIds.length === 0}
        loading={form.isBusy}
        onPress={form.submit}
      />
    </>
  );

  return (
    <Screen title={plan.heading} maxWidth={FormWidth} footer={footer}>
      <ThemedText type="small" themeColor="textSecondary">
        {sharedReadId
          ? t("sharedReads.start.inviteIntro", { count: slots })
          : t("sharedReads.start.intro", { count: SHARED_READ_MAX_MEMBERS })}
      </ThemedText>
      {!sharedReadId && (
        <TextField
          label={t("sharedReads.start.titleLabel")}
          placeholder={t("sharedReads.start.titlePlaceholder")}
          {...form.field("name")}
          maxLength={SHARED_READ_TITLE_MAX_LENGTH}
        />
      )}
      <View>
        <SectionHeading>{t("sharedReads.start.friends")}</SectionHeading>
        <FriendPicker friends={friends} selectedIds={new Set(friendIds)} onToggle={toggle} />
        {friends.length === 0 && (
          <EmptyNote>
            {t(sharedReadId ? "sharedReads.start.noMoreFriends" : "sharedReads.start.noFriends")}
          </EmptyNote>
        )}
      </View>
    </Screen>
  );
}
