import { callRpc, dataOf, requireUserId } from "@/backend/calls";
import { supabase } from "@/backend/client";
import { type ErrorTexts, textError } from "@/backend/errors";
import { isRecord } from "@/backend/readers";

/** What the reader has seen of the first steps, on whichever device, and what they have begun. */
export interface WelcomeState {
  welcomeSeen: boolean;
  cardDismissed: boolean;
  hasFriends: boolean;
  hasClubs: boolean;
  hasSharedRead: boolean;
  /** The newest release whose news they have seen. Null keeps the news away. */
  whatsNewSeen: number | null;
}

export const WELCOME_TIP = "welcome";
export const READ_TOGETHER_TIP = "read_together_card";

const LOAD_ERRORS: ErrorTexts = { otherwise: "welcome.errors.load" };
const SAVE_ERRORS: ErrorTexts = { otherwise: "welcome.errors.save" };

export async function getWelcomeState(): Promise<WelcomeState | null> {
  return parseWelcomeState(await callRpc("get_welcome_state", undefined, LOAD_ERRORS));
}

export function parseWelcomeState(reply: unknown): WelcomeState | null {
  if (!isRecord(reply)) return null;
  const { welcomeSeen, cardDismissed, hasFriends, hasClubs, hasSharedRead, whatsNewSeen } = reply;
  if (typeof welcomeSeen !== "boolean" || typeof cardDismissed !== "boolean") return null;
  if (typeof hasFriends !== "boolean" || typeof hasClubs !== "boolean") return null;
  if (typeof hasSharedRead !== "boolean") return null;
  const isRelease = Number.isSafeInteger(whatsNewSeen) && Number(whatsNewSeen) >= 0;
  return {
    welcomeSeen,
    cardDismissed,
    hasFriends,
    hasClubs,
    hasSharedRead,
    whatsNewSeen: isRelease ? Number(whatsNewSeen) : null,
  };
}

/** What is marked here never comes back, on any device. Marking it again changes nothing. */
export async function markTipSeen(...tips: string[]): Promise<void> {
  const userId = await requireUserId().catch((failure: Error) => {
    throw textError(failure, SAVE_ERRORS);
  });
  dataOf(
    await supabase.from("seen_tips").upsert(
      tips.map((tip) => ({ user_id: userId, tip })),
      { onConflict: "user_id,tip", ignoreDuplicates: true },
    ),
    SAVE_ERRORS,
  );
}
