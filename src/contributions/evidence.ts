import { decodeBase64 } from "@/backend/base64";

/** The photos that come with a new cover, in this order. */
export const EVIDENCE_KINDS = ["front", "isbn", "copyright"] as const;

export type EvidenceKind = (typeof EVIDENCE_KINDS)[number];

export const MAX_EVIDENCE_BYTES = 2_097_152;
/** Four characters for each three bytes, also for the last ones. */
const MAX_BASE64_LENGTH = Math.ceil(MAX_EVIDENCE_BYTES / 3) * 4;

/** The longest side in pixels: a cover is shown small, on the others a reviewer reads small print. */
const COVER_PHOTO_MAX_SIDE = 1000;
export const EVIDENCE_PHOTO_MAX_SIDE = 1800;

const JPEG_START = [0xff, 0xd8, 0xff];

/** A photo of the reader's copy, as the phone saved it. */
export interface EvidencePhoto {
  uri: string;
  width: number;
  height: number;
  base64: string;
}

export interface PreparedImage<Kind extends string = string> {
  kind: Kind;
  bytes: Uint8Array<ArrayBuffer>;
}

export function getEvidencePhotoMaxSide(kind: string): number {
  return kind === "front" ? COVER_PHOTO_MAX_SIDE : EVIDENCE_PHOTO_MAX_SIDE;
}

/** The photos as JPEG files, or what is wrong with the first that can't be sent. */
export function prepareEvidence<Kind extends string>(
  photos: Readonly<Partial<Record<Kind, string>>>,
  kinds: readonly Kind[],
): PreparedImage<Kind>[] | "tooLarge" | "invalid" {
  const images: PreparedImage<Kind>[] = [];
  for (const kind of kinds) {
    const bytes = readJpeg(photos[kind]);
    if (typeof bytes === "string") return bytes;
    images.push({ kind, bytes });
  }
  return images;
}

export function prepareCoverEvidence(photos: Readonly<Partial<Record<EvidenceKind, string>>>) {
  return prepareEvidence(photos, EVIDENCE_KINDS);
}

function readJpeg(base64: unknown): Uint8Array<ArrayBuffer> | "tooLarge" | "invalid" {
  if (typeof base64 !== "string") return "invalid";
  if (base64.length > MAX_BASE64_LENGTH) return "tooLarge";
  let bytes;
  try {
    bytes = decodeBase64(base64);
  } catch {
    return "invalid";
  }
  if (bytes.length > MAX_EVIDENCE_BYTES) return "tooLarge";
  return JPEG_START.every((byte, place) => bytes[place] === byte) ? bytes : "invalid";
}
