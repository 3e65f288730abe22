import { useTranslation } from "react-i18next";

import { formatProgressPercent } from "@/library/progressRules";
import { nameOrUsername } from "@/people/person";
import { formatTime } from "@/ui/days";
import { useFormatLocale } from "@/ui/formatLocale";

import type { ChatMessage } from "../messages";

export interface MessageTexts {
  time: string;
  /** How far into the book it was written: "42%". */
  place: string | null;
  name: string;
  /** What the message says; "" for a book without a note. */
  text: string;
  isEdited: boolean;
  /** Whom it answers, and what they said. Null when it answers nobody, or what can't be shown. */
  quote: { name: string; text: string } | null;
  /** All of it in one sentence, for those who hear the chat. */
  label: string;
}

interface MessageView {
  message: ChatMessage;
  isMine: boolean;
  myUserId: string | null;
  sectionLabel: string | null;
}

/** Everything that a message says in words. */
export function useMessageTexts({
  message,
  isMine,
  myUserId,
  sectionLabel,
}: MessageView): MessageTexts {
  const { t } = useTranslation();
  const locale = useFormatLocale();
  const { sender, book, replyTo, question, positionPercent } = message;

  const nameOf = (person: ChatMessage["sender"]) => {
    if (!person) return t("chat.conversation.deletedAccount");
    return person.id === myUserId ? t("chat.conversation.you") : nameOrUsername(person);
  };
  const time = formatTime(message.createdAt, locale);
  const place = positionPercent === null ? null : formatProgressPercent(positionPercent, locale);
  const name = isMine ? t("chat.conversation.you") : nameOf(sender);
  const text = message.isDeleted ? t("chat.conversation.deleted") : (message.body ?? "");
  const isEdited = message.editedAt !== null && !message.isDeleted;
  const quote = replyTo?.isAvailable
    ? {
        name: nameOf(replyTo.sender),
        text:
          replyTo.body ??
          (replyTo.bookTitle
            ? t("chat.conversation.sharedBook", { title: replyTo.bookTitle })
            : ""),
      }
    : null;

  function describe(): string {
    let said = text;
    if (message.isDeleted) return said;
    if (book) {
      const key = text ? "chat.conversation.sharedBookWithNote" : "chat.conversation.sharedBook";
      said = t(key, { title: book.title, note: text });
    }
    if (question) {
      said = t("readingSchedule.questions.answerLabel", { question: question.body, text: said });
    }
    if (quote) {
      said = t("chat.conversation.replyLabel", { name: quote.name, quote: quote.text, text: said });
    } else if (replyTo) {
      said = t("chat.conversation.replyLabelUnavailable", { text: said });
    }
    return said;
  }

  const [plainKey, editedKey] = place ? (sectionLabel ? IN_SECTION : AT_POSITION) : ANYWHERE;
  const label = t(isEdited ? editedKey : plainKey, {
    name,
    time,
    text: describe(),
    section: sectionLabel,
    percent: place,
  });
  return { time, place, name, text, isEdited, quote, label };
}

const ANYWHERE = ["chat.conversation.bubbleLabel", "chat.conversation.bubbleLabelEdited"] as const;
const AT_POSITION = [
  "chat.conversation.bubbleLabelAtPosition",
  "chat.conversation.bubbleLabelAtPositionEdited",
] as const;
const IN_SECTION = [
  "chat.conversation.bubbleLabelInSection",
  "chat.conversation.bubbleLabelInSectionEdited",
] as const;
