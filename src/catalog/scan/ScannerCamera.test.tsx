import { act, render, screen } from "@testing-library/react-native";
import type { CameraViewProps } from "expo-camera";
import { createRef, type Ref, useImperativeHandle as mockUseImperativeHandle } from "react";

import { ScannerCamera, type ScannerCameraHandle } from "./ScannerCamera";

/** As on a phone: a camera that isn't open never answers. */
const mockPhone = { isOpen: false, props: {} as CameraViewProps };
const mockPhoto = { uri: "photo", width: 900, height: 1200 };
jest.mock("expo-camera", () => ({
  CameraView(props: CameraViewProps & { ref: Ref<unknown> }) {
    mockPhone.props = props;
    mockUseImperativeHandle(props.ref, () => ({
      takePictureAsync: () => new Promise((resolve) => mockPhone.isOpen && resolve(mockPhoto)),
    }));
    return null;
  },
}));

test("a photo is taken once the camera is open, and fails when it can't be", async () => {
  jest.useFakeTimers();
  const camera = createRef<ScannerCameraHandle>();
  render(<ScannerCamera isFrozen={false} isTorchOn={false} zoom={0} ref={camera} />);
  const early = camera.current?.takePhoto();
  const refused = expect(early).rejects.toThrow();
  await act(() => jest.advanceTimersByTimeAsync(5000));
  await refused;
  screen.getByText(/^The camera couldn't be opened/);

  const photo = camera.current?.takePhoto();
  mockPhone.isOpen = true;
  act(() => mockPhone.props.onCameraReady?.());
  expect(await photo).toBe(mockPhoto);
  expect(screen.queryByText(/^The camera couldn't be opened/)).toBeNull();
});
