import { withMoods } from "./moods";

interface Message {
  to: string;
}

const MOST_KEPT = 100;

/** What phones would have shown, the latest first. */
let delivered: Message[] = [];

let isBusy = false;

/**
 * Stands in for Expo's push service at `/local/push/`, where a GET shows what it got. A phone whose token
 * says "gone" has lost the app, and one that says "foreign" belongs to another app. For one that says "busy" it
 * has no time at the first try.
 */
export const answerPush = withMoods(async (request) => {
  if (request.method === "GET") return Response.json(delivered);

  const messages = (await request.json()) as Message[];
  if (messages.length > 100 || messages.some(({ to }) => to.includes("foreign"))) {
    return Response.json({ errors: [{ code: "PUSH_TOO_MANY_EXPERIENCE_IDS" }] }, { status: 400 });
  }
  if (messages.some(({ to }) => to.includes("busy"))) {
    isBusy = !isBusy;
    if (isBusy) return Response.json({}, { status: 503 });
  }
  const isGone = ({ to }: Message) => to.includes("gone");
  const taken = messages.filter((message) => !isGone(message)).reverse();
  delivered = [...taken, ...delivered].slice(0, MOST_KEPT);
  return Response.json({
    data: messages.map((message) =>
      isGone(message)
        ? { status: "error", details: { error: "DeviceNotRegistered" } }
        : { status: "ok", id: crypto.randomUUID() },
    ),
  });
});
