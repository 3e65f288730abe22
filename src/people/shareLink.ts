import { Share } from "react-native";

interface SharedLink {
  link: string;
  /** What goes with it, the link included. */
  message: string;
}

/** Offers the link to other apps. "copied" when there is no way but the clipboard. */
export type ShareLink = (shared: SharedLink) => Promise<"offered" | "copied">;

export const shareLink: ShareLink = async ({ message }) => {
  await Share.share({ message });
  return "offered";
};
