import { launchImageLibraryAsync } from "expo-image-picker";

/** The address of a photo that the reader chose and, on a phone, cropped; null when they chose none. */
export async function pickPhoto(): Promise<string | null> {
  const picked = await launchImageLibraryAsync({
    mediaTypes: "images",
    allowsEditing: true,
    aspect: [1, 1],
    quality: 1,
  });
  return picked.assets?.[0]?.uri ?? null;
}
