import { launchImageLibraryAsync } from "expo-image-picker";

/** The address of a photo that the reader chose and, on a phone, cropped; null when they chose none. */
export async function pickPhoto(): Promise<string | null> {
  const picked = await launchImageLibraryAsync({
    mediaTypes: "images",
    allowsEditing: true,
    aspect: [1, 1],
    quality: 1,
  }).catch((cause: unknown) => {
    throw new Error("no_picture", { cause });
  });
  const photo = picked.assets?.[0];
  // The browser also hands over files that are no pictures, where it doesn't fail at them.
  if (photo?.width === 0) throw new Error("no_picture");
  return photo?.uri ?? null;
}
