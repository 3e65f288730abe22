import { randomInt } from "node:crypto";

import type { Transaction } from "@electric-sql/pglite";

import { passwordRounds } from "../settings";
import { accountRefusal } from "./refusal";
import type { UserRow } from "./sessions";

export type CodeKind = "signup" | "recovery";

const SUBJECTS: Record<CodeKind, string> = {
  signup: "Confirm your email address",
  recovery: "Choose a new password",
};

/** Puts a new six-digit code into the inbox page. The code before it no longer counts. */
export async function sendCode(
  transaction: Transaction,
  user: UserRow,
  kind: CodeKind,
): Promise<void> {
  const { rows: recent } = await transaction.query(
    "select 1 from auth.local_mail where address = $1 and sent_at > now() - interval '20 seconds'",
    [user.email],
  );
  if (recent.length > 0) {
    const message = "For security purposes, you can only request this once every 20 seconds";
    throw accountRefusal(429, "over_email_send_rate_limit", message);
  }

  const code = String(randomInt(1_000_000)).padStart(6, "0");
  await transaction.query(
    `insert into auth.one_time_codes (user_id, kind, code_hash, expires_at)
     values ($1, $2, extensions.crypt($3, extensions.gen_salt('bf', $4)), now() + interval '1 hour')
     on conflict (user_id, kind) do update set code_hash = excluded.code_hash,
       expires_at = excluded.expires_at, failed_tries = 0`,
    [user.id, kind, code, passwordRounds],
  );
  await transaction.query(
    "insert into auth.local_mail (address, subject, body) values ($1, $2, $3)",
    [user.email, SUBJECTS[kind], `Your code is ${code}. It serves once, for one hour.`],
  );
}

/** Whether the code is right; it is then used up. Five wrong tries use it up as well. */
export async function takeCode(
  transaction: Transaction,
  user: UserRow,
  kind: CodeKind,
  code: string,
): Promise<boolean> {
  const { rows } = await transaction.query<{ is_right: boolean }>(
    `select code_hash = extensions.crypt($3, code_hash) as is_right from auth.one_time_codes
     where user_id = $1 and kind = $2 and expires_at > now() and failed_tries < 5`,
    [user.id, kind, code],
  );
  const isRight = rows[0]?.is_right ?? false;
  await transaction.query(
    isRight
      ? "delete from auth.one_time_codes where user_id = $1 and kind = $2"
      : `update auth.one_time_codes set failed_tries = failed_tries + 1
         where user_id = $1 and kind = $2`,
    [user.id, kind],
  );
  return isRight;
}
