import { getClubPhotoUrls } from "@/clubs/clubs";
import { useLoad } from "@/ui/hooks";

/** The photos of these clubs by club. One without a photo, or that couldn't be read, has none. */
export function useClubPhotos(
  clubIds: readonly (string | null | undefined)[],
): ReadonlyMap<string, string | null> {
  const ids = [...new Set(clubIds.filter((id) => typeof id === "string"))].sort();
  const photos = useLoad(() => getClubPhotoUrls(ids), [], { refresh: ids.join() });
  return photos.data ?? NO_PHOTOS;
}

const NO_PHOTOS: ReadonlyMap<string, string | null> = new Map();
