import { createHmac, timingSafeEqual } from "node:crypto";

import { dataRefusal } from "./rest/refusal";
import { publishableKey, secretKey, tokenSecret } from "./settings";

/** Who asks: the database role, and what `auth.jwt()` says of them. */
export interface Caller {
  role:
    "anon" | "authenticated" | "service_role" | "supabase_auth_admin" | "supabase_storage_admin";
  claims: Claims | null;
}

export interface Claims {
  role: string;
  sub?: string;
  session_id?: string;
  exp?: number;
  [claim: string]: unknown;
}

const anon: Caller = { role: "anon", claims: { role: "anon" } };
const service: Caller = { role: "service_role", claims: { role: "service_role" } };

/** Every request names the project by a key, and may name a reader by a token. */
export function identify(request: Request): Caller {
  const key = checkKey(request);
  return identifyToken(bearerOf(request) || key);
}

export function checkKey(request: Request): string {
  const key = request.headers.get("apikey") ?? "";
  if (key === publishableKey || key === secretKey) return key;
  throw dataRefusal(401, "PGRST301", key ? "Invalid API key" : "No API key found in request");
}

export function bearerOf(request: Request): string {
  return request.headers.get("authorization")?.replace(/^Bearer\s+/i, "") ?? "";
}

export function identifyToken(token: string): Caller {
  if (token === publishableKey) return anon;
  if (token === secretKey) return service;
  const claims = readToken(token);
  if (claims?.role !== "authenticated") throw dataRefusal(401, "PGRST301", "JWT invalid");
  if (hasExpired(claims)) throw dataRefusal(401, "PGRST301", "JWT expired");
  return { role: "authenticated", claims };
}

export function hasExpired({ exp }: Claims): boolean {
  return exp !== undefined && exp * 1000 <= Date.now();
}

export function signToken(claims: object): string {
  const text = [{ alg: "HS256", typ: "JWT" }, claims]
    .map((part) => Buffer.from(JSON.stringify(part)).toString("base64url"))
    .join(".");
  return `${text}.${signatureOf(text)}`;
}

/** The claims of a token that this server signed, run out or not; else null. */
export function readToken(token: string): Claims | null {
  const [, text, payload, signature] = /^([\w-]+\.([\w-]+))\.([\w-]+)$/.exec(token) ?? [];
  if (!text || !payload || !signature) return null;
  const expected = Buffer.from(signatureOf(text));
  const given = Buffer.from(signature);
  if (given.length !== expected.length || !timingSafeEqual(given, expected)) return null;
  return JSON.parse(Buffer.from(payload, "base64url").toString()) as Claims;
}

function signatureOf(text: string): string {
  return createHmac("sha256", tokenSecret).update(text).digest("base64url");
}
