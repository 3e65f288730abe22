import { useEffect, useState } from "react";

import { isSupabaseConfigured } from "@/backend/client";

import { isUsernameAvailable, isValidUsername, normalizeUsername } from "./usernames";

/** "unknown" in a build without a backend, "error" when the question failed. */
export type UsernameAvailability =
  "empty" | "invalid" | "unknown" | "checking" | "available" | "taken" | "error";

const PAUSE_MS = 500;

/** Whether the typed username is still free, asked once the reader stops typing. */
export function useUsernameAvailability(typedText: string): UsernameAvailability {
  const [answer, setAnswer] = useState<{ username: string; status: UsernameAvailability }>();
  const username = normalizeUsername(typedText);

  useEffect(() => {
    if (!isValidUsername(username) || !isSupabaseConfigured) return;

    let isCurrent = true;
    async function ask() {
      const status = await isUsernameAvailable(username).then(
        (isAvailable) => (isAvailable ? "available" : "taken"),
        () => "error" as const,
      );
      if (isCurrent) setAnswer({ username, status });
    }
    const timer = setTimeout(() => void ask(), PAUSE_MS);
    return () => {
      isCurrent = false;
      clearTimeout(timer);
    };
  }, [username]);

  if (username === "") return "empty";
  if (!isValidUsername(username)) return "invalid";
  if (!isSupabaseConfigured) return "unknown";
  return answer?.username === username ? answer.status : "checking";
}
