import { allowLostAnswer, changedRow } from "@/backend/calls";
import { supabase } from "@/backend/client";
import i18n from "@/backend/i18n";
import { toSquarePhoto } from "@/ui/squarePhoto";

import { clubErrors } from "./clubErrors";
import { getClub } from "./clubs";

const photos = () => supabase.storage.from("club-avatars");

/** Points the club at another photo, and then removes the one before. */
async function replaceClubPhoto(clubId: string, newPath: string | null): Promise<void> {
  const oldPath = (await getClub(clubId))?.avatar_path;
  const club = supabase.from("clubs").update({ avatar_path: newPath }).eq("id", clubId);
  await allowLostAnswer(
    async () => changedRow(await club.select("id"), clubErrors("clubs.photo.failed")),
    async () => (await getClub(clubId))?.avatar_path === newPath,
  );
  // A photo that stays behind harms nobody.
  if (oldPath) await photos().remove([oldPath]);
}

/** Gives the path of the new photo. */
export async function uploadClubPhoto(clubId: string, photoUri: string): Promise<string> {
  const path = `${clubId}/${Date.now()}.jpg`;
  try {
    const photo = await toSquarePhoto(photoUri);
    const { error } = await photos().upload(path, photo, { contentType: "image/jpeg" });
    // The path is this photo's alone: when it is taken, the photo has arrived before.
    if (error && error.statusCode !== "409") throw error;
  } catch (cause) {
    throw new Error(i18n.t("clubs.photo.failed"), { cause });
  }
  // The photo stays also when this fails: without an answer, the club may point to it all the same.
  await replaceClubPhoto(clubId, path);
  return path;
}

export async function removeClubPhoto(clubId: string): Promise<void> {
  await replaceClubPhoto(clubId, null);
}
