import type { EvidencePhoto } from "./evidence";

const MIN_SIDE = 64;

/** The part of a photo to keep, in percent of its size, as typed. */
export interface CropTexts {
  left: string;
  top: string;
  width: string;
  height: string;
}

export const WHOLE_PHOTO: CropTexts = { left: "0", top: "0", width: "100", height: "100" };

/** The part in pixels, as the image library takes it. */
export interface Crop {
  originX: number;
  originY: number;
  width: number;
  height: number;
}

/** Null when the part leaves the photo or is too small to show anything. */
export function readCrop(
  photo: Pick<EvidencePhoto, "width" | "height">,
  texts: CropTexts,
): Crop | null {
  const [left, top, width, height] = [texts.left, texts.top, texts.width, texts.height].map(
    readPercent,
  );
  if (left === undefined || top === undefined || width === undefined || height === undefined) {
    return null;
  }
  const crop = {
    originX: Math.floor((photo.width * left) / 100),
    originY: Math.floor((photo.height * top) / 100),
    width: Math.floor((photo.width * width) / 100),
    height: Math.floor((photo.height * height) / 100),
  };
  const isWithin = left + width <= 100 && top + height <= 100;
  return isWithin && crop.width >= MIN_SIDE && crop.height >= MIN_SIDE ? crop : null;
}

/** An empty text is 0. What isn't a plain number from 0 up gives NaN, which no comparison lets pass. */
function readPercent(text: string): number {
  return /^[\d.]*$/.test(text.trim()) ? Number(text) : NaN;
}
