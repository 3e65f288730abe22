import { ImageManipulator, SaveFormat } from "expo-image-manipulator";

import { decodeBase64 } from "@/backend/base64";

const PHOTO_SIZE = 512;

/**
 * The photo as a small square JPEG. Its middle is cut out first: the phone's picker lets the reader
 * crop, the browser's hands over the photo as it is.
 */
export async function toSquarePhoto(photoUri: string): Promise<ArrayBuffer> {
  const photo = await ImageManipulator.manipulate(photoUri).renderAsync();
  const side = Math.min(photo.width, photo.height);
  const square = await ImageManipulator.manipulate(photo)
    .crop({
      originX: Math.floor((photo.width - side) / 2),
      originY: Math.floor((photo.height - side) / 2),
      width: side,
      height: side,
    })
    .resize({ width: PHOTO_SIZE, height: PHOTO_SIZE })
    .renderAsync();
  const { base64 } = await square.saveAsync({
    format: SaveFormat.JPEG,
    compress: 0.8,
    base64: true,
  });
  if (!base64) throw new Error("Could not read the resized photo");
  return decodeBase64(base64).buffer;
}
