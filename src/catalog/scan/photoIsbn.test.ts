import { readIsbnFromPhoto } from "./photoIsbn";

const mockLines: Record<string, string> = {};
const mockDeleted: string[] = [];
let mockCrop: () => Promise<{ uri: string }>;

jest.mock("@react-native-ml-kit/text-recognition", () => ({
  recognize: async (uri: string) => {
    const text = mockLines[uri];
    if (text === undefined) throw new Error("Waiting for the download");
    return { blocks: [{ lines: [{ text }] }] };
  },
}));
jest.mock("expo-file-system", () => ({
  File: jest.fn((uri: string) => ({ delete: () => mockDeleted.push(uri) })),
}));
jest.mock("expo-image-manipulator", () => ({
  SaveFormat: { JPEG: "jpeg" },
  ImageManipulator: {
    manipulate: () => ({
      crop: () => ({ renderAsync: async () => ({ saveAsync: () => mockCrop() }) }),
    }),
  },
}));

const photo = { uri: "photo", width: 900, height: 1200 };
const frame = { width: 360, height: 280 };
const cropped = async () => ({ uri: "crop" });
const ISBN = "9780141439587";

test.each([
  ["inside the guide", cropped, { crop: `ISBN ${ISBN}`, photo: "" }, ISBN, ["photo", "crop"]],
  ["outside the guide", cropped, { crop: "Emma", photo: `ISBN ${ISBN}` }, ISBN, ["photo", "crop"]],
  ["when cropping fails", () => Promise.reject(new Error()), { photo: ISBN }, ISBN, ["photo"]],
  ["nowhere", cropped, { crop: "Emma", photo: "Emma" }, null, ["photo", "crop"]],
])("an ISBN %s is read, and no picture stays", async (_place, crop, lines, isbn, deleted) => {
  mockCrop = crop;
  mockDeleted.length = 0;
  Object.assign(mockLines, lines);
  expect(await readIsbnFromPhoto(photo, frame)).toBe(isbn);
  expect(mockDeleted).toEqual(deleted);
});

test("a photo that can't be read is deleted, too", async () => {
  mockDeleted.length = 0;
  await expect(readIsbnFromPhoto({ ...photo, uri: "other" }, null)).rejects.toThrow("download");
  expect(mockDeleted).toEqual(["other"]);
});
