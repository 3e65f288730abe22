import type { DownloadTextFile } from "./downloadTextFile";

export const canDownloadFiles: boolean = true;

export const downloadTextFile: DownloadTextFile = (fileName, text, mimeType) => {
  const address = URL.createObjectURL(new Blob([text], { type: mimeType }));
  const link = document.createElement("a");
  link.href = address;
  link.download = fileName;
  link.click();
  // The browser reads it after the click has ended.
  setTimeout(() => URL.revokeObjectURL(address), 60_000);
  return Promise.resolve();
};
