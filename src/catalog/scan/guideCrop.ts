interface Size {
  width: number;
  height: number;
}

interface Box extends Size {
  x: number;
  y: number;
}

export interface CropArea extends Size {
  originX: number;
  originY: number;
}

/** Where the printed ISBN belongs, in parts of the camera's frame. */
export const ISBN_GUIDE: Box = { x: 0.08, y: 0.3, width: 0.84, height: 0.4 };

/** How far around the guide is still read, in parts of the guide. */
const MARGIN = 0.2;
/** Fewer pixels hold no text that can be read. */
const SMALLEST_SIDE = 64;

/** The part of the photo that the guide showed; the frame shows the middle of the photo. */
export function getGuideCrop(photo: Size, frame: Size, guide: Box = ISBN_GUIDE): CropArea | null {
  if (![photo.width, photo.height, frame.width, frame.height].every((side) => side > 0)) {
    return null;
  }
  const scale = Math.max(frame.width / photo.width, frame.height / photo.height);
  const shown = { width: frame.width / scale, height: frame.height / scale };
  const left = Math.max(0, guide.x - guide.width * MARGIN);
  const top = Math.max(0, guide.y - guide.height * MARGIN);
  const right = Math.min(1, guide.x + guide.width * (1 + MARGIN));
  const bottom = Math.min(1, guide.y + guide.height * (1 + MARGIN));

  const originX = Math.floor((photo.width - shown.width) / 2 + left * shown.width);
  const originY = Math.floor((photo.height - shown.height) / 2 + top * shown.height);
  const crop = {
    originX: Math.max(0, originX),
    originY: Math.max(0, originY),
    width: Math.floor((right - left) * shown.width),
    height: Math.floor((bottom - top) * shown.height),
  };
  crop.width = Math.min(photo.width - crop.originX, crop.width);
  crop.height = Math.min(photo.height - crop.originY, crop.height);
  return Math.min(crop.width, crop.height) >= SMALLEST_SIDE ? crop : null;
}
