import ArrowLeft from "lucide-react-native/icons/arrow-left";
import BookUser from "lucide-react-native/icons/book-user";
import ChevronRight from "lucide-react-native/icons/chevron-right";
import MessageCircleQuestion from "lucide-react-native/icons/message-circle-question-mark";
import SquarePen from "lucide-react-native/icons/square-pen";
import Trash2 from "lucide-react-native/icons/trash-2";
import { useState } from "react";
import { FlatList, Pressable, RefreshControl, StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { openPage, useOwnPage, useTabReselect } from "@/navigation/navigation";
import { Button, type IconComponent } from "@/ui/Button";
import { ConfirmMenu } from "@/ui/ConfirmMenu";
import { EmptyNote } from "@/ui/EmptyNote";
import { ErrorText } from "@/ui/ErrorText";
import { useAction, useStable } from "@/ui/hooks";
import { IconButton } from "@/ui/IconButton";
import { ListCell } from "@/ui/ListCell";
import { LoadingOrError } from "@/ui/LoadingOrError";
import { PageCard } from "@/ui/PageCard";
import { SearchField } from "@/ui/SearchField";
import { DISMISS_BY_DRAG } from "@/ui/showKeyboard";
import { TabHeader } from "@/ui/TabHeader";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { useTheme } from "@/ui/useTheme";

import type { InboxEntry } from "../conversations";
import { chatTitle } from "../identity";
import { useClubPhotos } from "../useClubPhotos";
import { ConversationRow } from "./ConversationRow";
import { InboxPlaceholder } from "./InboxPlaceholder";
import { useInbox, useRequestAnswers } from "./useInbox";

/** With fewer chats than that a look finds them sooner. */
const SEARCH_MIN_CHATS = 8;

interface InboxListProps {
  userId: string;
  /** The chat that stands open beside the list. */
  selectedId?: string | null;
  onOpen: (id: string) => void;
}

const openNewMessage = () => openPage("/chat/new");
const openSharedReads = () => openPage("/read-together");

/** The reader's chats, and behind a row of its own what strangers have written. */
export function InboxList({ userId, selectedId = null, onOpen }: InboxListProps) {
  const { t } = useTranslation();
  const { accent } = useTheme();
  const inbox = useInbox(userId);
  const photos = useClubPhotos((inbox.data ?? []).map(({ clubId }) => clubId));
  const refresh = useAction(inbox.reload);
  const open = useStable(onOpen);
  // A browser has no pulling down.
  useTabReselect(() => void refresh.run());

  const [asked, setAsked] = useState<InboxEntry | null>(null);
  const page = useOwnPage();
  const answers = useRequestAnswers(
    (id) => {
      setAsked(null);
      inbox.update((chats) => chats.filter((chat) => chat.id !== id));
    },
    (id) => page.isShown() && open(id),
  );

  return (
    <>
      <FlatList
        data={inbox.shown ?? []}
        keyExtractor={({ id }) => id}
        CellRendererComponent={ListCell}
        keyboardShouldPersistTaps="handled"
        keyboardDismissMode={DISMISS_BY_DRAG}
        // Each new message draws the list again: the usual ten screens each way take half a second.
        windowSize={5}
        refreshControl={
          <RefreshControl
            refreshing={refresh.isBusy}
            onRefresh={() => void refresh.run()}
            colors={[accent]}
            tintColor={accent}
          />
        }
        contentContainerStyle={styles.content}
        ListHeaderComponent={<InboxHeader inbox={inbox} onRetry={() => void refresh.run()} />}
        ListEmptyComponent={inbox.data || inbox.error ? null : <InboxPlaceholder />}
        renderItem={({ item }) => (
          <>
            <ConversationRow
              conversation={item}
              myUserId={userId}
              clubPhotoUrl={photos.get(item.clubId ?? "") ?? null}
              context={inbox.contexts.get(item.id)}
              isSelected={item.id === selectedId}
              onPress={open}
            />
            {inbox.folder === "requests" && (
              <RequestAnswers
                request={item}
                answers={answers}
                onDelete={() => {
                  answers.remove.clearError();
                  setAsked(item);
                }}
              />
            )}
          </>
        )}
      />
      <ConfirmMenu
        visible={asked !== null}
        title={t("chat.conversation.deleteRequestConfirm")}
        confirmLabel={t("chat.conversation.delete")}
        confirmIcon={Trash2}
        onConfirm={() => asked && void answers.remove.run(asked.id)}
        onClose={() => setAsked(null)}
        isBusy={answers.remove.isBusy}
        error={answers.remove.error}
      />
    </>
  );
}

interface RequestAnswersProps {
  request: InboxEntry;
  answers: ReturnType<typeof useRequestAnswers>;
  onDelete: () => void;
}

function RequestAnswers({ request, answers, onDelete }: RequestAnswersProps) {
  const { t } = useTranslation();
  const name = chatTitle(request);
  const isAnswering = answers.accept.isBusy || answers.remove.isBusy;
  const isAccepted = answers.acceptedId === request.id;
  const [accept, remove] = [t("chat.conversation.accept"), t("chat.conversation.delete")];

  return (
    <View style={styles.answers}>
      {request.other && (
        <View style={styles.answer}>
          <Button
            label={accept}
            accessibilityLabel={`${accept}: ${name}`}
            size="small"
            loading={isAccepted && answers.accept.isBusy}
            disabled={isAnswering}
            onPress={() => void answers.accept.run(request.id)}
          />
        </View>
      )}
      <View style={styles.answer}>
        <Button
          label={remove}
          accessibilityLabel={`${remove}: ${name}`}
          variant="secondary"
          size="small"
          disabled={isAnswering}
          onPress={onDelete}
        />
      </View>
      <ErrorText message={isAccepted ? answers.accept.error : null} style={styles.answerError} />
    </View>
  );
}

interface InboxHeaderProps {
  inbox: ReturnType<typeof useInbox>;
  onRetry: () => void;
}

/** All that stands above the chats, or in their place. */
function InboxHeader({ inbox, onRetry }: InboxHeaderProps) {
  const { t } = useTranslation();
  const { folder, data, shown, query, requestCount, readCount, invitationCount } = inbox;
  const isInbox = folder === "inbox";
  const hasSearch = isInbox && ((data?.length ?? 0) >= SEARCH_MIN_CHATS || query !== "");

  return (
    <View style={styles.header}>
      {isInbox ? (
        <TabHeader title={t("chat.inbox.title")}>
          <IconButton
            icon={SquarePen}
            label={t("chat.inbox.newMessage")}
            onPress={openNewMessage}
          />
        </TabHeader>
      ) : (
        <View style={styles.requestsTitle}>
          <IconButton
            icon={ArrowLeft}
            label={t("chat.inbox.backToChats")}
            onPress={() => inbox.showFolder("inbox")}
            isPlain
          />
          <ThemedText type="subtitle" role="heading" numberOfLines={1} style={styles.title}>
            {t("chat.inbox.requestsTitle")}
          </ThemedText>
        </View>
      )}
      {hasSearch && (
        <SearchField
          label={t("chat.inbox.search")}
          placeholder={t("chat.inbox.search")}
          value={query}
          onChange={inbox.setQuery}
          clearLabel={t("library.shelfSearch.clear")}
        />
      )}
      {isInbox && (data || inbox.error) && requestCount + readCount > 0 && (
        <PageCard hasRows>
          {requestCount > 0 && (
            <Shortcut
              icon={MessageCircleQuestion}
              label={t("chat.inbox.requestsRow", { count: requestCount })}
              isNews
              onPress={() => inbox.showFolder("requests")}
            />
          )}
          {readCount > 0 && (
            <Shortcut
              icon={BookUser}
              label={
                invitationCount > 0
                  ? t("chat.inbox.sharedReadInvitations", { count: invitationCount })
                  : t("chat.inbox.readingTogether")
              }
              isNews={invitationCount > 0}
              onPress={openSharedReads}
            />
          )}
        </PageCard>
      )}
      {inbox.error && <LoadingOrError error={inbox.error} onRetry={onRetry} />}
      {data?.length === 0 && (
        <>
          <EmptyNote>{t(isInbox ? "chat.inbox.empty" : "chat.inbox.emptyRequests")}</EmptyNote>
          {isInbox && (
            <Button
              label={t("chat.inbox.newMessage")}
              icon={SquarePen}
              variant="secondary"
              onPress={openNewMessage}
            />
          )}
        </>
      )}
      {data && data.length > 0 && shown?.length === 0 && (
        <EmptyNote>{t("chat.inbox.noMatches", { query: query.trim() })}</EmptyNote>
      )}
    </View>
  );
}

interface ShortcutProps {
  icon: IconComponent;
  label: string;
  /** Something waits there for an answer. */
  isNews: boolean;
  onPress: () => void;
}

function Shortcut({ icon: Icon, label, isNews, onPress }: ShortcutProps) {
  const { accent, textSecondary } = useTheme();
  return (
    <Pressable
      role="button"
      onPress={onPress}
      style={({ pressed }) => [styles.shortcut, pressed && styles.pressed]}
    >
      <View aria-hidden>
        <Icon size={20} color={accent} />
      </View>
      <ThemedText type={isNews ? "smallBold" : "small"} style={styles.shortcutText}>
        {label}
      </ThemedText>
      <View aria-hidden>
        <ChevronRight size={20} color={textSecondary} />
      </View>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  content: { paddingBottom: Spacing.three },
  header: { padding: Spacing.three, paddingBottom: Spacing.two, gap: Spacing.three },
  requestsTitle: { flexDirection: "row", alignItems: "center", gap: Spacing.two },
  title: { flex: 1, fontSize: 24, lineHeight: 32 },
  shortcut: {
    minHeight: 48,
    flexDirection: "row",
    alignItems: "center",
    gap: Spacing.three,
    paddingHorizontal: Spacing.three,
  },
  shortcutText: { flex: 1 },
  pressed: { opacity: 0.7 },
  answers: {
    flexDirection: "row",
    flexWrap: "wrap",
    gap: Spacing.two,
    // Begins under the text of the row.
    paddingLeft: Spacing.three + 48 + Spacing.three,
    paddingRight: Spacing.three,
    paddingBottom: Spacing.three,
  },
  answer: { flex: 1 },
  answerError: { width: "100%" },
});
