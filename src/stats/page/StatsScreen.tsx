import { useLocalSearchParams } from "expo-router";

import { Screen } from "@/ui/Screen";

import { ReadingStatsView } from "./ReadingStatsView";

/** The signed-in reader's stats. Who comes to set a goal finds its editor open. */
export function StatsScreen() {
  const { setGoal } = useLocalSearchParams<{ setGoal?: string }>();
  return (
    <Screen>
      <ReadingStatsView shouldOpenGoalEditor={setGoal === "1"} />
    </Screen>
  );
}
