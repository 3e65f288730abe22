import { getGuideCrop } from "./guideCrop";
import { parseScannerPreferences } from "./scannerPreferences";

jest.mock("./photoIsbn", () => ({ canReadPhotos: false }));

const frame = { width: 360, height: 280 };

test.each([
  [
    { width: 900, height: 1200 },
    { originX: 0, originY: 404, width: 900, height: 392 },
  ],
  [
    { width: 800, height: 600 },
    { originX: 14, originY: 131, width: 771, height: 336 },
  ],
  [{ width: 100, height: 80 }, null],
  [{ width: 0, height: 600 }, null],
])("of a photo of %p the guide showed %p", (photo, area) => {
  expect(getGuideCrop(photo, frame)).toEqual(area);
});

test.each([
  [`{"mode":"text","isTorchOn":true}`, true, { mode: "text", isTorchOn: true }],
  [`{"mode":"text","isTorchOn":"true"}`, false, { mode: "barcode", isTorchOn: false }],
  ["null", true, null],
  ["{", true, null],
])("the stored preferences %s", (stored, canReadText, preferences) => {
  expect(parseScannerPreferences(stored, canReadText)).toEqual(preferences);
});
