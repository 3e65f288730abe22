import Ellipsis from "lucide-react-native/icons/ellipsis";
import UserCheck from "lucide-react-native/icons/user-check";
import { useState } from "react";
import { StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { startDirectChat } from "@/chat/conversations";
import { openChatPage, useOwnPage } from "@/navigation/navigation";
import { block } from "@/safety/blocks";
import { ActionMenu } from "@/ui/ActionMenu";
import { Button } from "@/ui/Button";
import { ErrorText } from "@/ui/ErrorText";
import { useAction } from "@/ui/hooks";
import { IconButton } from "@/ui/IconButton";
import { InlinePrompt } from "@/ui/InlinePrompt";
import { Spacing } from "@/ui/theme";

import type { Profile } from "./profiles";
import {
  acceptFriendRequest,
  follow,
  notifyFriendRequestsChanged,
  removeFriendRequest,
  removeFriendship,
  sendFriendRequest,
  unfollow,
} from "./relationships";
import { ReportPersonForm } from "./ReportPersonForm";

interface RelationshipActionsProps {
  profile: Profile;
  /** Reads the profile again, from which the buttons take what the two are to each other. */
  onChanged: () => Promise<void>;
  /** Reads it after a refusal; null without an answer. */
  onRefused: () => Promise<Profile | null>;
}

/** Everything a reader can do about another person. */
export function RelationshipActions({ profile, onChanged, onRefused }: RelationshipActionsProps) {
  const { t } = useTranslation();
  const [isMenuOpen, setIsMenuOpen] = useState(false);
  const [panel, setPanel] = useState<"unfriend" | "block" | "report" | null>(null);
  const { id, username, friendship, iFollow } = profile;

  const hasNewButtons = (now: Profile) => now.friendship !== friendship || now.iFollow !== iFollow;
  // Busy until the profile is read again: the old buttons can't be pressed meanwhile.
  const { run, isBusy, error } = useAction(
    async (change: () => Promise<void>, isSettled: (now: Profile) => boolean = hasNewButtons) => {
      try {
        await change();
      } catch (refusal) {
        // Only an answer got lost, or another device was faster: the profile says what holds now.
        const now = await onRefused();
        if (!now || !isSettled(now)) throw refusal;
      }
      // One that was opened meanwhile stays.
      setPanel((shown) => (shown === panel ? null : shown));
      await onChanged();
    },
  );
  const blockPerson = () =>
    run(
      () => block(id),
      (now) => now.iBlocked,
    );

  const page = useOwnPage();
  const message = useAction(async () => {
    const conversationId = await startDirectChat(id);
    if (!page.isShown()) return;
    openChatPage(conversationId);
  });

  return (
    <View style={styles.column}>
      <View style={[styles.row, styles.actions]}>
        <FriendshipButtons
          profile={profile}
          isBusy={isBusy}
          onChange={run}
          onUnfriend={() => setPanel("unfriend")}
        />
        {friendship !== "friends" && (iFollow || profile.allowFollowers) && (
          <ChangeButton
            disabled={isBusy}
            label={t(iFollow ? "profile.actions.following" : "profile.actions.follow")}
            variant={iFollow ? "secondary" : "primary"}
            onPress={() => run(() => (iFollow ? unfollow(id) : follow(id)))}
          />
        )}
        <View style={styles.end}>
          <Button
            size="flexible"
            disabled={isBusy}
            loading={message.isBusy}
            label={t("profile.actions.message")}
            variant="secondary"
            onPress={() => void message.run()}
          />
          <IconButton
            icon={Ellipsis}
            label={t("profile.actions.more")}
            onPress={() => setIsMenuOpen(true)}
          />
        </View>
      </View>
      <ErrorText message={error ?? message.error} />

      {panel === "unfriend" && (
        <InlinePrompt
          message={t("profile.actions.unfriendConfirm", { username })}
          primaryLabel={t("profile.actions.unfriend")}
          onPrimary={() => void run(() => removeFriendship(id))}
          secondaryLabel={t("profile.actions.cancel")}
          onSecondary={() => setPanel(null)}
          isBusy={isBusy}
        />
      )}
      {panel === "block" && (
        <InlinePrompt
          message={t("profile.actions.blockConfirm", { username })}
          primaryLabel={t("profile.actions.block")}
          onPrimary={() => void blockPerson()}
          secondaryLabel={t("profile.actions.cancel")}
          onSecondary={() => setPanel(null)}
          isBusy={isBusy}
        />
      )}
      {panel === "report" && (
        <ReportPersonForm
          userId={id}
          username={username}
          onDone={() => setPanel(null)}
          onBlock={() => void blockPerson()}
          isBlocking={isBusy}
        />
      )}

      <ActionMenu
        visible={isMenuOpen}
        title={`@${username}`}
        onClose={() => setIsMenuOpen(false)}
        actions={[
          {
            label: t("profile.actions.report"),
            onPress: () => {
              setIsMenuOpen(false);
              setPanel("report");
            },
          },
          {
            label: t("profile.actions.block"),
            isDestructive: true,
            onPress: () => {
              setIsMenuOpen(false);
              setPanel("block");
            },
          },
        ]}
      />
    </View>
  );
}

interface FriendshipButtonsProps {
  profile: Profile;
  isBusy: boolean;
  onChange: (change: () => Promise<void>) => Promise<unknown>;
  onUnfriend: () => void;
}

/** The next steps that the two can take towards a friendship, or away from one. */
function FriendshipButtons({ profile, isBusy, onChange, onUnfriend }: FriendshipButtonsProps) {
  const { t } = useTranslation();
  const { id } = profile;
  const answerRequest = (answer: (personId: string) => Promise<void>) =>
    onChange(async () => {
      await answer(id);
      notifyFriendRequestsChanged();
    });

  switch (profile.friendship) {
    case "none":
      return (
        <ChangeButton
          disabled={isBusy}
          label={t("profile.actions.addFriend")}
          onPress={() => onChange(() => sendFriendRequest(id))}
        />
      );
    case "outgoing":
      return (
        <ChangeButton
          disabled={isBusy}
          label={t("profile.actions.cancelRequest")}
          variant="secondary"
          onPress={() => onChange(() => removeFriendRequest(id))}
        />
      );
    case "incoming":
      return (
        <>
          <ChangeButton
            disabled={isBusy}
            label={t("profile.actions.acceptRequest")}
            onPress={() => answerRequest(acceptFriendRequest)}
          />
          <ChangeButton
            disabled={isBusy}
            label={t("profile.decline")}
            variant="secondary"
            onPress={() => answerRequest(removeFriendRequest)}
          />
        </>
      );
    case "friends":
      return (
        <Button
          size="flexible"
          disabled={isBusy}
          label={t("profile.actions.friends")}
          icon={UserCheck}
          variant="secondary"
          onPress={onUnfriend}
        />
      );
  }
}

interface ChangeButtonProps {
  label: string;
  variant?: "primary" | "secondary";
  disabled: boolean;
  onPress: () => Promise<unknown>;
}

/** Turns for as long as its own change takes, while the others wait. */
function ChangeButton({ onPress, ...props }: ChangeButtonProps) {
  const change = useAction(onPress);
  return (
    <Button {...props} size="flexible" loading={change.isBusy} onPress={() => void change.run()} />
  );
}

const styles = StyleSheet.create({
  column: { gap: Spacing.two },
  row: { flexDirection: "row", flexWrap: "wrap", alignItems: "center", gap: Spacing.two },
  actions: { maxWidth: 420 },
  // The menu's button never stands on a line of its own.
  end: { flexGrow: 1, flexDirection: "row", alignItems: "center", gap: Spacing.two },
});
