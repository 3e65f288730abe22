import { changedRow, dataOf, requireUserId } from "@/backend/calls";
import { supabase } from "@/backend/client";
import i18n from "@/backend/i18n";

import { type GoalDisplay, isGoalDisplay } from "./records";

export { GOAL_DISPLAYS, type GoalDisplay } from "./records";

export async function getMyGoalDisplay(): Promise<GoalDisplay> {
  return orFailWith(i18n.t("settings.goals.loadFailed"), async () => {
    const userId = await requireUserId();
    const row = dataOf(
      await supabase.from("profiles").select("goal_display").eq("id", userId).single(),
    );
    return isGoalDisplay(row.goal_display) ? row.goal_display : "everything";
  });
}

export async function setMyGoalDisplay(display: GoalDisplay): Promise<void> {
  await orFailWith(i18n.t("settings.goals.saveFailed"), async () => {
    const userId = await requireUserId();
    changedRow(
      await supabase
        .from("profiles")
        .update({ goal_display: display })
        .eq("id", userId)
        .select("id"),
    );
  });
}

/** Whatever went wrong, the reader gets this sentence. */
async function orFailWith<Result>(text: string, run: () => Promise<Result>): Promise<Result> {
  try {
    return await run();
  } catch (cause) {
    throw new Error(text, { cause });
  }
}
