import { requestPushDelivery } from "@/backend/pushDelivery";
import { makeRequestKey } from "@/backend/requestKey";
import { createStore, useStore } from "@/backend/store";
import { tidyText } from "@/backend/text";
import { askBeforeClosing } from "@/ui/useBrowserLeave";

import { getSent, type NewMessage } from "./messages";
import type { Outgoing } from "./outgoing";

/** What is being written in a chat, or in place of an earlier message. */
interface Unsent {
  /** Missing until something was typed. */
  text?: string;
  outgoing?: Outgoing;
  /** Why the last try failed: the reader may have left the chat by then. */
  failure?: string;
  /** A try without an answer may have arrived: the same text, or more of it, goes out under the same key. */
  tried?: { message: NewMessage; requestKey: string };
}

const NOTHING: Unsent = {};

/** It outlasts its page, which the reader may leave and open again while a message is on its way. */
const unsent = createStore<Readonly<Record<string, Unsent>>>({});
askBeforeClosing(() => Object.values(unsent.get()).some(({ text }) => Boolean(text?.trim())));

/** Of a chat, or of the message that is changed. Another reader may sign in on the same phone. */
export const unsentKey = (readerId: string | null, id: string | number) => `${readerId}.${id}`;

export const getUnsent = (key: string): Unsent => unsent.get()[key] ?? NOTHING;

export const useUnsent = (key: string): Unsent => useStore(unsent)[key] ?? NOTHING;

export function changeUnsent(key: string, changes: Unsent): void {
  unsent.set({ ...unsent.get(), [key]: { ...getUnsent(key), ...changes } });
}

/** Empties the field for a message that goes out now, and gives the key that it goes out under. */
export function takeOut(key: string, message: NewMessage, outgoing: Outgoing): string {
  const { tried } = getUnsent(key);
  // Only its text can be changed: an answer to something else is another message.
  const subjectOf = (sent: NewMessage) => JSON.stringify({ ...sent, text: "" });
  const isSame =
    tried &&
    subjectOf(tried.message) === subjectOf(message) &&
    tidyText(message.text).startsWith(tidyText(tried.message.text));
  const requestKey = isSame ? tried.requestKey : makeRequestKey();
  changeUnsent(key, { text: "", outgoing, tried: { message, requestKey } });
  return requestKey;
}

/** What couldn't be sent stands in the field again, above what was typed since. */
export function putBack(key: string, text: string, failure: string): void {
  const typedSince = getUnsent(key).text;
  const allText = typedSince ? `${tidyText(text)}\n${typedSince}` : tidyText(text);
  changeUnsent(key, { outgoing: undefined, text: allText, failure });
}

/** Takes out of the field what has arrived after all, and answers it. Where it was changed there it is another message. */
export async function dropArrived(key: string): Promise<NewMessage | null> {
  const { tried } = getUnsent(key);
  if (!tried) return null;
  const sent = await getSent(tried.requestKey).catch(() => null);
  const { text = "", outgoing, tried: newest } = getUnsent(key);
  if (!sent || outgoing || newest !== tried) return null;

  if (!sent.body || !`${text}\n`.startsWith(`${sent.body}\n`)) {
    changeUnsent(key, { tried: undefined });
    return null;
  }
  const typedSince = text.slice(sent.body.length + 1);
  changeUnsent(key, { text: typedSince, tried: undefined, failure: undefined });
  requestPushDelivery();
  return tried.message;
}
