import { File } from "expo-file-system";

/** A file of the phone that hasn't been read yet. */
export interface PickedTextFile {
  name: string;
  /** In bytes. */
  size: number;
  arrayBuffer: () => Promise<ArrayBuffer>;
}

/** Lets the reader choose a file; null when they choose none. */
export type PickTextFile = () => Promise<PickedTextFile | null>;

/** Of any type: phones know CSV files by half a dozen names, and some by none. */
export const pickTextFile: PickTextFile = async () => (await File.pickFileAsync({})).result;
