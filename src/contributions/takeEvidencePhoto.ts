/*
 * Makes an evidence photo from a camera shot, a picture in the library or an earlier photo that is
 * turned or cut. Each of these paths renders through the image manipulator and ends in `save`, so
 * the caller gets a JPEG file's address, its size and its base64 text whichever way the photo
 * came. Turning and cutting read the file behind the given photo's `uri` and return a new photo
 * object.
 */
import { ImageManipulator, type ImageRef, SaveFormat } from "expo-image-manipulator";
import {
  launchCameraAsync,
  launchImageLibraryAsync,
  requestCameraPermissionsAsync,
} from "expo-image-picker";

import i18n from "@/backend/i18n";

import type { EvidencePhoto } from "./evidence";
import type { Crop } from "./photoCrop";

export type PhotoSource = "camera" | "library";

/** A new photo within a square of this side; null when the reader backs out. */
export async function takeEvidencePhoto(
  source: PhotoSource,
  maxSide: number,
): Promise<EvidencePhoto | null> {
  // The library is opened without this question. A refusal is thrown as translated text before any
  // camera opens.
  if (source === "camera" && !(await requestCameraPermissionsAsync()).granted) {
    throw new Error(i18n.t("book.covers.cameraPermission"));
  }
  // Where and with what it was taken stays on the phone.
  const options = { mediaTypes: "images", allowsEditing: false, exif: false, quality: 1 } as const;
  const picked = await (source === "camera"
    ? launchCameraAsync(options)
    : launchImageLibraryAsync(options));
  // Backing out leaves no assets, which ends in null here and not in an error.
  const uri = picked.assets?.[0]?.uri;
  if (!uri) return null;

  // Rendered once without changes, so that the size is measured on the image itself.
  const photo = await ImageManipulator.manipulate(uri).renderAsync();
  if (Math.max(photo.width, photo.height) <= maxSide) return save(photo);
  // Naming one side keeps the proportions: with a `maxSide` of 2000, 4000 by 3000 becomes 2000 by
  // 1500. A square takes the height branch, with the same result.
  const longestSide = photo.width > photo.height ? { width: maxSide } : { height: maxSide };
  return save(await ImageManipulator.manipulate(photo).resize(longestSide).renderAsync());
}

/** A quarter turn clockwise */
export async function rotateEvidencePhoto({ uri }: EvidencePhoto): Promise<EvidencePhoto> {
  return save(await ImageManipulator.manipulate(uri).rotate(90).renderAsync());
}

export async function cropEvidencePhoto(
  { uri }: EvidencePhoto,
  crop: Crop,
): Promise<EvidencePhoto> {
  return save(await ImageManipulator.manipulate(uri).crop(crop).renderAsync());
}

async function save(image: ImageRef): Promise<EvidencePhoto> {
  const saved = await image.saveAsync({ format: SaveFormat.JPEG, compress: 0.85, base64: true });
  const { uri, width, height, base64 } = saved;
  if (!base64) throw new Error(i18n.t("common.genericError"));
  return { uri, width, height, base64 };
}
