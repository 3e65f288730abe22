import { supabase } from "@/backend/client";

/** A reader as every list and page mentions one. */
export interface Person {
  id: string;
  username: string;
  displayName: string | null;
  avatarUrl: string | null;
}

export interface PersonColumns {
  id: string;
  username: string;
  display_name?: string | null;
  avatar_path?: string | null;
}

export function toPerson(row: PersonColumns): Person {
  return {
    id: row.id,
    username: row.username,
    displayName: row.display_name ?? null,
    avatarUrl: avatarUrl(row.avatar_path),
  };
}

/** Rows of accounts that are gone, which have no id or name, are left out. */
export function toPeople(rows: readonly PersonColumns[] | null | undefined): Person[] {
  return (rows ?? []).filter((row) => row.id && row.username).map(toPerson);
}

export function avatarUrl(path: string | null | undefined): string | null {
  return path ? supabase.storage.from("avatars").getPublicUrl(path).data.publicUrl : null;
}

export function nameOrUsername(person: Pick<Person, "displayName" | "username">): string {
  return person.displayName || person.username;
}
