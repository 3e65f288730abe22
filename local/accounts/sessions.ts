import { createHash, randomBytes } from "node:crypto";

import type { Transaction } from "@electric-sql/pglite";

import { signToken } from "../callers";
import { accountRefusal } from "./refusal";

const TOKEN_SECONDS = 3600;

export interface UserRow {
  id: string;
  email: string;
  encrypted_password: string | null;
  email_confirmed_at: string | null;
  raw_user_meta_data: object;
  created_at: string;
  updated_at: string;
}

export async function findUser(
  transaction: Transaction,
  column: "id" | "email",
  value: string,
): Promise<UserRow | null> {
  const { rows } = await transaction.query<UserRow>(
    `select * from auth.users where ${column} = $1`,
    [value],
  );
  return rows[0] ?? null;
}

export function toUser(user: UserRow) {
  return {
    id: user.id,
    aud: "authenticated",
    role: "authenticated",
    email: user.email,
    email_confirmed_at: user.email_confirmed_at,
    user_metadata: user.raw_user_meta_data,
    app_metadata: { provider: "email", providers: ["email"] },
    identities: [],
    created_at: user.created_at,
    updated_at: user.updated_at,
  };
}

export async function startSession(transaction: Transaction, user: UserRow) {
  const { rows } = await transaction.query<{ id: string }>(
    "insert into auth.sessions (user_id) values ($1) returning id",
    [user.id],
  );
  return createTokens(transaction, user, rows[0]?.id ?? "");
}

/** The token before the current one still serves for ten seconds: two tabs may refresh at once. */
export async function refreshSession(transaction: Transaction, refreshToken: string) {
  await transaction.query(
    "delete from auth.refresh_tokens where replaced_at < now() - interval '10 seconds'",
  );
  const { rows } = await transaction.query<{ session_id: string; user_id: string }>(
    `update auth.refresh_tokens token set replaced_at = coalesce(replaced_at, now())
     from auth.sessions session
     where token.token_hash = $1 and session.id = token.session_id
     returning session.id as session_id, session.user_id`,
    [hashOf(refreshToken)],
  );
  const [session] = rows;
  const user = session && (await findUser(transaction, "id", session.user_id));
  if (!user) {
    throw accountRefusal(400, "refresh_token_not_found", "Invalid Refresh Token");
  }
  return createTokens(transaction, user, session.session_id);
}

async function createTokens(transaction: Transaction, user: UserRow, sessionId: string) {
  const refreshToken = randomBytes(24).toString("base64url");
  await transaction.query(
    "insert into auth.refresh_tokens (token_hash, session_id) values ($1, $2)",
    [hashOf(refreshToken), sessionId],
  );
  const now = Math.floor(Date.now() / 1000);
  return {
    access_token: signToken({
      sub: user.id,
      role: "authenticated",
      aud: "authenticated",
      iat: now,
      exp: now + TOKEN_SECONDS,
      email: user.email,
      session_id: sessionId,
      user_metadata: user.raw_user_meta_data,
    }),
    token_type: "bearer",
    expires_in: TOKEN_SECONDS,
    expires_at: now + TOKEN_SECONDS,
    refresh_token: refreshToken,
    user: toUser(user),
  };
}

function hashOf(token: string): string {
  return createHash("sha256").update(token).digest("hex");
}
