import { act, fireEvent, render, screen } from "@testing-library/react-native";
import { useImperativeHandle as mockUseImperativeHandle } from "react";

import { CameraScanner } from "./CameraScanner";
import type { ScannerCameraProps } from "./ScannerCamera";

let mockCamera: ScannerCameraProps;
let mockCanReadPhotos = false;
const mockReadPhoto = jest.fn();
const mockPhoto = { uri: "photo", width: 900, height: 1200 };
jest.mock("./ScannerCamera", () => ({
  hasCameraControls: true,
  ScannerCamera(props: ScannerCameraProps) {
    mockCamera = props;
    mockUseImperativeHandle(props.ref, () => ({ takePhoto: async () => mockPhoto }));
    return null;
  },
}));
jest.mock("./photoIsbn", () => ({
  get canReadPhotos() {
    return mockCanReadPhotos;
  },
  readIsbnFromPhoto: (photo: unknown) => mockReadPhoto(photo) as unknown,
}));
jest.mock("expo-router", () => ({ useIsFocused: () => true, useFocusEffect: jest.fn() }));

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

const ISBN = "9780141439587";
const press = () => fireEvent.press(screen.getByRole("button", { name: "Scan barcode" }));
const show = (...codes: string[]) =>
  act(() => codes.forEach((code) => mockCamera.onBarcode?.(code)));
const pass = (ms: number) => act(() => jest.advanceTimersByTime(ms));

test("a barcode counts only after a press, and only once", () => {
  const onScan = jest.fn();
  const { rerender } = render(<CameraScanner onScan={onScan} resetKey={0} />);
  show(ISBN);
  expect(onScan).not.toHaveBeenCalled();

  press();
  show("012345678905", ISBN, ISBN);
  expect(onScan.mock.calls).toEqual([[ISBN]]);
  expect(screen.getByText(`Found ISBN ${ISBN}`)).toBeTruthy();
  expect(screen.getByRole("button", { name: "Scan barcode" })).toBeDisabled();

  rerender(<CameraScanner onScan={onScan} resetKey={1} />);
  press();
  pass(2500);
  show(ISBN);
  expect(onScan).toHaveBeenCalledTimes(1);
});

test.each([
  [["012345678905", "4006381333931"], /store barcode/],
  [["4006381333931", "012345678905"], /\(4006381333931\) is a store code/],
  [["1912345678901"], /No book barcode found/],
  [[], /No book barcode found/],
])("a scan that sees %p says so at its end", (codes, notice) => {
  render(<CameraScanner onScan={jest.fn()} />);
  press();
  show(...codes);
  expect(screen.queryByText(notice)).toBeNull();
  pass(2500);
  expect(screen.getByText(notice)).toBeTruthy();
});

test("a printed ISBN is photographed, and each outcome says what to do", async () => {
  mockCanReadPhotos = true;
  const onScan = jest.fn();
  render(<CameraScanner onScan={onScan} />);
  fireEvent.press(screen.getByRole("radio", { name: "Printed ISBN" }));
  const takePhoto = () =>
    act(async () => fireEvent.press(screen.getByRole("button", { name: "Take photo" })));

  mockReadPhoto.mockResolvedValueOnce(null);
  await takePhoto();
  expect(mockReadPhoto).toHaveBeenCalledWith(mockPhoto);
  expect(screen.getByText(/No ISBN in that photo/)).toBeTruthy();
  mockReadPhoto.mockRejectedValueOnce(new Error("Waiting for the Download"));
  await takePhoto();
  expect(screen.getByText(/still being set up/)).toBeTruthy();
  mockReadPhoto.mockResolvedValueOnce("0141439580");
  await takePhoto();
  expect(onScan.mock.calls).toEqual([["0141439580"]]);
});
