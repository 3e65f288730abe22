import { File, Paths } from "expo-file-system";
import { isAvailableAsync, shareAsync } from "expo-sharing";

import i18n from "@/backend/i18n";
import { cutText } from "@/backend/text";

export type ShareTextFile = (fileName: string, text: string, mimeType: string) => Promise<void>;

const SLICE_LENGTH = 262_144;

/** Hands the reader a file with this text. Ends when the share sheet has closed. */
export const shareTextFile: ShareTextFile = async (fileName, text, mimeType) => {
  if (!(await isAvailableAsync())) throw new Error(i18n.t("common.cantShareFile"));

  const file = new File(Paths.cache, fileName);
  file.create({ overwrite: true });
  for (let start = 0; start < text.length;) {
    const slice = cutText(text.slice(start, start + SLICE_LENGTH + 1), SLICE_LENGTH);
    file.write(slice, { append: start > 0 });
    start += slice.length;
  }
  await shareAsync(file.uri, { mimeType, dialogTitle: fileName });
};
