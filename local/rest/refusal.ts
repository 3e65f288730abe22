import { Refusal } from "../http";

/** A refusal in the form of the data interface. */
export function dataRefusal(
  status: number,
  code: string,
  message: string,
  details: string | null = null,
  hint: string | null = null,
): Refusal {
  return new Refusal(status, { code, message, details, hint });
}

interface DatabaseError extends Error {
  code: string;
  detail?: string;
  hint?: string;
}

export function isDatabaseError(error: unknown): error is DatabaseError {
  return error instanceof Error && "code" in error && /^[0-9A-Z]{5}$/.test(String(error.code));
}

/** What the database refused, with the status by which clients tell the kinds apart. */
export function databaseRefusal(error: DatabaseError, isAnonymous: boolean): Refusal {
  const status = statusOf(error.code, isAnonymous);
  return dataRefusal(status, error.code, error.message, error.detail, error.hint);
}

function statusOf(code: string, isAnonymous: boolean): number {
  if (code === "23503" || code === "23505") return 409;
  if (code === "42501") return isAnonymous ? 401 : 403;
  if (code === "42883") return 404;
  return code.startsWith("XX") || code.startsWith("53") ? 500 : 400;
}
