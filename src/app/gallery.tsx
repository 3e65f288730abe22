import { lazy } from "react";

/** Production builds leave this branch out, and the gallery with it. */
export default __DEV__
  ? lazy(async () => ({ default: (await import("@/ui/gallery/GalleryScreen")).GalleryScreen }))
  : () => null;
