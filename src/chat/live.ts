import type { RealtimeChannel } from "@supabase/supabase-js";

import { supabase } from "@/backend/client";

type Unsubscribe = () => void;
/** The number of the message that changed; null when new ones may have come. */
type ChangeListener = (messageId: number | null) => void;

let channelCount = 0;

/** Every subscription has a channel of its own: two pages may show one chat. */
function openChannel(name: string) {
  channelCount += 1;
  return supabase.channel(`${name}:${channelCount}`);
}

/**
 * The client closes its connection with the last channel, and opens none while it closes: a channel that
 * was opened meanwhile would wait for ever.
 */
async function closeChannel(channel: RealtimeChannel): Promise<void> {
  await channel.unsubscribe();
  channel.teardown();
  if (supabase.getChannels().length > 0) return;
  await supabase.realtime.disconnect();
  if (supabase.getChannels().length > 0) supabase.realtime.connect();
}

/**
 * Tells of every change to a chat's messages. What happened while the connection was lost isn't told
 * again, so the channel speaks up each time that changes begin to flow.
 */
export function subscribeToConversation(id: string, onChange: ChangeListener): Unsubscribe {
  const of = { schema: "public", filter: `conversation_id=eq.${id}` };
  const onReaction = ({ new: row }: { new: { message_id: unknown } }) =>
    onChange(numberOrNull(row.message_id));

  const channel = openChannel(`chat:${id}`)
    .on<{ id: unknown }>(
      "postgres_changes",
      { ...of, event: "*", table: "messages" },
      ({ eventType, new: row, old }) => {
        if (eventType === "INSERT") onChange(null);
        else onChange(numberOrNull(eventType === "DELETE" ? old.id : row.id));
      },
    )
    .on<{ message_id: unknown }>(
      "postgres_changes",
      { ...of, event: "INSERT", table: "message_reactions" },
      onReaction,
    )
    .on<{ message_id: unknown }>(
      "postgres_changes",
      { ...of, event: "UPDATE", table: "message_reactions" },
      onReaction,
    )
    .on("system", {}, () => onChange(null))
    .subscribe();
  return () => void closeChannel(channel);
}

/** Tells of every message in any chat of the reader's that is new, or says something else now. */
export function subscribeToInbox(key: "inbox-screen" | "badge", onChange: () => void): Unsubscribe {
  const messages = { schema: "public", table: "messages" };
  const channel = openChannel(`inbox:${key}`)
    .on("postgres_changes", { ...messages, event: "INSERT" }, onChange)
    .on("postgres_changes", { ...messages, event: "UPDATE" }, onChange)
    .on("system", {}, onChange)
    .subscribe();
  return () => void closeChannel(channel);
}

const numberOrNull = (value: unknown) => (typeof value === "number" ? value : null);
