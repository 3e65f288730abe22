import { ImageManipulator, SaveFormat } from "expo-image-manipulator";

import { requireUserId } from "@/backend/calls";
import { supabase } from "@/backend/client";

import { getMyProfileDetails, updateMyRow } from "./myProfile";

const PHOTO_SIZE = 512;

function base64ToArrayBuffer(base64: string): ArrayBuffer {
  return Uint8Array.from(atob(base64), (character) => character.charCodeAt(0)).buffer;
}

/**
 * The photo as a small square JPEG. Its middle is cut out first: the phone's picker lets the reader
 * crop, the browser's hands over the photo as it is.
 */
export async function toSquarePhoto(photoUri: string, size = PHOTO_SIZE): Promise<ArrayBuffer> {
  const photo = await ImageManipulator.manipulate(photoUri).renderAsync();
  const side = Math.min(photo.width, photo.height);
  const square = await ImageManipulator.manipulate(photo)
    .crop({
      originX: Math.floor((photo.width - side) / 2),
      originY: Math.floor((photo.height - side) / 2),
      width: side,
      height: side,
    })
    .resize({ width: size, height: size })
    .renderAsync();
  const { base64 } = await square.saveAsync({
    format: SaveFormat.JPEG,
    compress: 0.8,
    base64: true,
  });
  if (!base64) throw new Error("Could not read the resized photo");
  return base64ToArrayBuffer(base64);
}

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
