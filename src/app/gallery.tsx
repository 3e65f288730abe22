import { NotFoundScreen } from "@/navigation/NotFoundScreen";

/** Production builds leave the first branch out, and with it the gallery, which an `import` would keep. */
export default __DEV__
  ? // eslint-disable-next-line @typescript-eslint/no-require-imports
    (require("@/ui/gallery/GalleryScreen") as typeof import("@/ui/gallery/GalleryScreen"))
      .GalleryScreen
  : NotFoundScreen;
