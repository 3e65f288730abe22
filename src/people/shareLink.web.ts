import { setStringAsync } from "expo-clipboard";

import type { ShareLink } from "./shareLink";

export const shareLink: ShareLink = async ({ link, message }) => {
  // The type says that every browser has it.
  const canShare = typeof (navigator.share as unknown) === "function";
  if (!canShare) {
    await setStringAsync(link);
    return "copied";
  }
  try {
    await navigator.share({ text: message });
  } catch (error) {
    // That is how a browser tells that the reader changed their mind.
    if (!(error instanceof DOMException) || error.name !== "AbortError") throw error;
  }
  return "offered";
};
