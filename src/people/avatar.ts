import { requireUserId } from "@/backend/calls";
import { supabase } from "@/backend/client";
import { toSquarePhoto } from "@/ui/squarePhoto";

import { getMyProfileDetails, updateMyRow } from "./myProfile";

/** Points the profile at another photo, and then removes the one before. */
async function replaceAvatar(newPath: string | null): Promise<void> {
  const { avatarPath: oldPath } = await getMyProfileDetails();
  await updateMyRow({ avatar_path: newPath });
  // A photo that stays behind harms nobody: it goes with the account.
  if (oldPath) await supabase.storage.from("avatars").remove([oldPath]);
}

/** Gives the path of the new photo. */
export async function uploadAvatar(photoUri: string): Promise<string> {
  const userId = await requireUserId();
  const photo = await toSquarePhoto(photoUri);
  const path = `${userId}/${Date.now()}.jpg`;
  const { error } = await supabase.storage
    .from("avatars")
    .upload(path, photo, { contentType: "image/jpeg" });
  // The path is this photo's alone: when it is taken, the photo has arrived before.
  if (error && error.statusCode !== "409") throw new Error(error.message, { cause: error });
  await replaceAvatar(path);
  return path;
}

export async function removeAvatar(): Promise<void> {
  await replaceAvatar(null);
}
