import type { Context } from "../_shared/context.ts";
import { removeDueFiles } from "../_shared/files.ts";
import { listOf, recordOf, textOf } from "../_shared/outside.ts";
import { createHandler, Refusal } from "../_shared/reply.ts";

/** What one phone is to hear, as the database says it. */
interface Push {
  token: string;
  kind: keyof typeof KINDS;
  data: Record<string, string>;
  actor_name: string;
  /** A group, a club or a shared read; null between two people. */
  place_name: string | null;
}

/** The phone's channel for each kind, and what somebody did. */
const KINDS = {
  message: { channelId: "messages", did: "sent a message" },
  message_request: { channelId: "messages", did: "would like to send you messages" },
  friend_request: { channelId: "friends", did: "sent you a friend request" },
  friend_accepted: { channelId: "friends", did: "accepted your friend request" },
  club_announcement: { channelId: "meetings", did: "posted an announcement" },
  club_poll: { channelId: "meetings", did: "started a poll about the next book" },
};

const WORK_MS = 20_000;
const DEADLINE_MS = 10_000;
const LONGEST_PAUSE_MS = 4000;
/** The push service takes no more at once. */
const BATCH = 100;
/** What it says of a phone that has lost the app. */
const GONE = "DeviceNotRegistered";

/**
 * Delivers what waits to be told. Whoever asks only sets it off: what is said, and to whom, stands in the
 * database.
 */
export const handle = createHandler(async (request, context) => {
  await context.requireReader(request);
  const end = Date.now() + WORK_MS;
  let sent = 0;
  while (Date.now() < end) {
    const { data, error } = await context.service.rpc("service_take_pushes");
    if (error) throw error;
    const pushes = data as Push[];
    if (pushes.length === 0) break;
    for (let start = 0; start < pushes.length; start += BATCH) {
      sent += await deliver(context, pushes.slice(start, start + BATCH));
    }
  }
  await removeDueFiles(context).catch(console.error);
  return { sent };
});

/** Answers how many phones the service took them for. What a busy one refuses it gets again after a pause. */
async function deliver(context: Context, pushes: Push[], pauseMs = 1000): Promise<number> {
  const { PUSH_URL = "https://exp.host/--/api/v2/push" } = context.settings;
  const response = await context.fetch(`${PUSH_URL}/send`, {
    method: "POST",
    headers: { "content-type": "application/json" },
    body: JSON.stringify(pushes.map(toMessage)),
    signal: AbortSignal.timeout(DEADLINE_MS),
  });
  // One message that it can't take has it refuse them all.
  if (response.status === 400 && pushes.length > 1) {
    const middle = Math.ceil(pushes.length / 2);
    const halves = [pushes.slice(0, middle), pushes.slice(middle)];
    const counts = await Promise.all(halves.map((half) => deliver(context, half)));
    return counts.reduce((sum, count) => sum + count, 0);
  }
  if (response.status === 400) return 0;
  if (!response.ok && pauseMs <= LONGEST_PAUSE_MS) {
    await new Promise((resolve) => setTimeout(resolve, pauseMs));
    return deliver(context, pushes, pauseMs * 2);
  }
  // What still waits is left for a better moment.
  if (!response.ok) throw new Refusal(502, "source_failed");

  const tickets = listOf(recordOf(await response.json()).data, recordOf);
  const errors = tickets.map(({ status, details }) =>
    status === "error" ? (textOf(recordOf(details).error) ?? "unknown") : null,
  );
  const gone = pushes.filter((_, place) => errors[place] === GONE).map(({ token }) => token);
  // Such as missing credentials. The messages beside them may name a token.
  const faults = new Set(errors.filter((error) => error && error !== GONE));
  if (faults.size > 0) console.error("Pushes were refused:", ...faults);
  if (gone.length > 0) {
    const { error } = await context.service.rpc("service_drop_devices", { p_tokens: gone });
    if (error) throw error;
  }
  return tickets.filter(({ status }) => status === "ok").length;
}

/** Who and where, never what was written: a note shows on locked phones too. */
function toMessage({ token, kind, data, actor_name: actor, place_name: place }: Push) {
  const { channelId, did } = KINDS[kind];
  return {
    to: token,
    title: place ?? actor,
    body: place ? `${actor} ${did}` : did.charAt(0).toUpperCase() + did.slice(1),
    data: { kind, ...data },
    // A newer one takes the place of the last: a lively chat doesn't fill the phone.
    tag: [kind, ...Object.values(data)].join(" "),
    channelId,
    sound: "default",
    priority: "high",
  };
}
