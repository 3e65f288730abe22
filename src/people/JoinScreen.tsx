import { Redirect, useLocalSearchParams } from "expo-router";
import { useEffect } from "react";

import { useAuth } from "@/account/AuthProvider";

import { cleanFriendCode, rememberFriendCode } from "./friendCodes";

/** Where invitations lead. It shows nothing: the code goes on to the page that uses it. */
export function JoinScreen() {
  const { friend } = useLocalSearchParams();
  const { session } = useAuth();
  const friendCode = cleanFriendCode(friend);
  const mustWait = friendCode !== null && session === null;

  useEffect(() => {
    if (mustWait) rememberFriendCode(friendCode);
  }, [mustWait, friendCode]);

  if (!session) return <Redirect href="/sign-in" />;
  const params = friendCode ? { view: "people", friend: friendCode } : {};
  return <Redirect href={{ pathname: "/clubs", params }} />;
}
