import TextRecognition from "@react-native-ml-kit/text-recognition";
import { File } from "expo-file-system";
import { ImageManipulator, SaveFormat } from "expo-image-manipulator";
import { NativeModules } from "react-native";

import { findIsbnInText } from "../isbn";
import { type CropArea, getGuideCrop } from "./guideCrop";

export interface Photo {
  uri: string;
  width: number;
  height: number;
}

/** Whether this build has the text recognition. */
export const canReadPhotos = Boolean(NativeModules.TextRecognition);

/** The ISBN printed inside the guide, else anywhere in the photo. The photo is deleted. */
export async function readIsbnFromPhoto(
  photo: Photo,
  frame: { width: number; height: number } | null,
): Promise<string | null> {
  const area = frame && getGuideCrop(photo, frame);
  const cropUri = area && (await crop(photo.uri, area).catch(() => null));
  try {
    return (cropUri && (await readIsbn(cropUri))) || (await readIsbn(photo.uri));
  } finally {
    deletePhoto(photo.uri);
    if (cropUri) deletePhoto(cropUri);
  }
}

async function readIsbn(uri: string): Promise<string | null> {
  const { blocks } = await TextRecognition.recognize(uri);
  return findIsbnInText(blocks.flatMap((block) => block.lines.map((line) => line.text)));
}

async function crop(uri: string, area: CropArea): Promise<string> {
  const image = await ImageManipulator.manipulate(uri).crop(area).renderAsync();
  return (await image.saveAsync({ format: SaveFormat.JPEG, compress: 0.9 })).uri;
}

function deletePhoto(uri: string): void {
  try {
    new File(uri).delete();
  } catch {
    // It lies in the cache, which the phone clears by itself.
  }
}
