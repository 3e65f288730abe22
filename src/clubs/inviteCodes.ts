import { buildJoinLink, cleanJoinCode, createPendingCode } from "@/navigation/joinLinks";

/** The code that lets its reader join a club; null for everything else, a whole link included. */
export const cleanInviteCode = cleanJoinCode;

export function buildInviteLink(code: string): string {
  return buildJoinLink("code", code);
}

export const { remember: rememberInviteCode, take: takeInviteCode } = createPendingCode();
