import type { TFunction } from "i18next";

import { nameOrUsername, type Person } from "@/account/person";
import { useTranslation } from "@/backend/i18n";
import { formatProgressPercent } from "@/library/progressRules";
import { formatTime } from "@/ui/days";
import { useFormatLocale } from "@/ui/formatLocale";

import type { ChatMessage, MessageReply } from "../messages";

export interface MessageTexts {
  time: string;
  /** How far into the book it was written: "42%". */
  place: string | null;
  name: string;
  /** What the message says; "" for a book without a note. */
  text: string;
  isEdited: boolean;
  /** Whom it answers, and what they said. Null when it answers nobody, or what can't be shown. */
  quote: Quote | null;
  /** All of it in one sentence, for those who hear the chat. */
  label: string;
}

interface Quote {
  name: string;
  text: string;
}

function nameSender(sender: Person | null, myUserId: string | null, t: TFunction): string {
  if (!sender) return t("chat.conversation.deletedAccount");
  return sender.id === myUserId ? t("chat.conversation.you") : nameOrUsername(sender);
}

/** Whom a message answers, and what they said. */
export function describeQuote(
  { sender, body, bookTitle }: MessageReply,
  myUserId: string | null,
  t: TFunction,
): Quote {
  const shared = bookTitle ? t("chat.conversation.sharedBook", { title: bookTitle }) : "";
  return { name: nameSender(sender, myUserId, t), text: body ?? shared };
}

interface MessageView {
  message: ChatMessage;
  myUserId: string | null;
  sectionLabel: string | null;
}

/** Everything that a message says in words. */
export function useMessageTexts({ message, myUserId, sectionLabel }: MessageView): MessageTexts {
  const { t } = useTranslation();
  const locale = useFormatLocale();
  const { sender, book, replyTo, question, positionPercent } = message;

  const time = formatTime(message.createdAt, locale);
  const place = positionPercent === null ? null : formatProgressPercent(positionPercent, locale);
  const name = nameSender(sender, myUserId, t);
  const text = message.isDeleted ? t("chat.conversation.deleted") : (message.body ?? "");
  const isEdited = message.editedAt !== null && !message.isDeleted;
  const quote = replyTo?.isAvailable ? describeQuote(replyTo, myUserId, t) : null;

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
