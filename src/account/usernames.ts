import { callRpc } from "@/backend/calls";

const USERNAME_MIN_LENGTH = 3;
export const USERNAME_MAX_LENGTH = 30;

const USERNAME = /^[a-z0-9]+([._-][a-z0-9]+)*$/;

export function normalizeUsername(typedText: string): string {
  return typedText.trim().toLowerCase();
}

export function isValidUsername(username: string): boolean {
  return (
    username.length >= USERNAME_MIN_LENGTH &&
    username.length <= USERNAME_MAX_LENGTH &&
    USERNAME.test(username)
  );
}

type SignInIdentifier =
  { kind: "email"; email: string } | { kind: "username"; username: string } | { kind: "invalid" };

/** Tells an email address from a username, which may be typed with an "@" before it. */
export function parseSignInIdentifier(typedText: string): SignInIdentifier {
  const text = typedText.trim();
  const withoutAt = text.startsWith("@") ? text.slice(1) : text;
  if (withoutAt.includes("@")) return { kind: "email", email: text };

  const username = normalizeUsername(withoutAt);
  return isValidUsername(username) ? { kind: "username", username } : { kind: "invalid" };
}

export async function isUsernameAvailable(username: string): Promise<boolean> {
  return (await callRpc("is_username_available", { p_username: username })) === true;
}
