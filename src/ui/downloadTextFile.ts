/** Whether this device can save a file that the app made. */
export const canDownloadFiles: boolean = false;

export type DownloadTextFile = (fileName: string, text: string, mimeType: string) => Promise<void>;

export const downloadTextFile: DownloadTextFile = (fileName) =>
  Promise.reject(new Error(`Saving ${fileName} isn't available on this device.`));
