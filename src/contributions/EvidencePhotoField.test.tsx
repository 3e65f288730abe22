import { act, fireEvent, render, screen } from "@testing-library/react-native";
import { ImageManipulator } from "expo-image-manipulator";
import { launchImageLibraryAsync, requestCameraPermissionsAsync } from "expo-image-picker";
import { useState } from "react";

import type { EvidencePhoto } from "./evidence";
import { EvidencePhotoField } from "./EvidencePhotoField";

jest.mock("expo-image-picker", () => ({
  launchCameraAsync: jest.fn(),
  launchImageLibraryAsync: jest.fn(),
  requestCameraPermissionsAsync: jest.fn(),
}));
jest.mock("expo-image-manipulator", () => ({
  ImageManipulator: { manipulate: jest.fn() },
  SaveFormat: { JPEG: "jpeg" },
}));

/** Stands in for the phone's image library: what is done to a photo, and the photo that comes of it. */
const steps: unknown[] = [];

function toImage(width: number, height: number): unknown {
  const turnInto = (name: string, next: (change: never) => [number, number]) => (change: never) => {
    steps.push([name, change]);
    return { renderAsync: async () => toImage(...next(change)) };
  };
  return {
    width,
    height,
    renderAsync: async () => toImage(width, height),
    resize: turnInto("resize", (to: { width?: number; height?: number }) => {
      const scale = to.width ? to.width / width : (to.height ?? 0) / height;
      return [width * scale, height * scale];
    }),
    rotate: turnInto("rotate", () => [height, width]),
    crop: turnInto("crop", (to: { width: number; height: number }) => [to.width, to.height]),
    saveAsync: async () => ({ uri: "file:///saved.jpg", width, height, base64: "/9j/" }),
  };
}

const onBusyChange = jest.fn();
const onError = jest.fn();
const onChange = jest.fn();

function Form({ first = null }: { first?: EvidencePhoto | null }) {
  const [photo, setPhoto] = useState(first);
  return (
    <EvidencePhotoField
      label="Front cover"
      photo={photo}
      isDisabled={false}
      onChange={(next) => {
        onChange(next);
        setPhoto(next);
      }}
      onBusyChange={onBusyChange}
      onError={onError}
    />
  );
}

const saved = { uri: "file:///a.jpg", width: 900, height: 1200, base64: "/9j/" };
const press = (name: string) =>
  act(async () => fireEvent.press(screen.getByRole("button", { name })));

beforeEach(() => {
  jest.clearAllMocks();
  steps.length = 0;
  jest.mocked(ImageManipulator.manipulate).mockImplementation((photo) => {
    return (typeof photo === "string" ? toImage(3000, 4000) : photo) as never;
  });
  const assets = [{ uri: "file:///picked.jpg" }];
  jest.mocked(launchImageLibraryAsync).mockResolvedValue({ canceled: false, assets } as never);
});

test("a chosen photo is made small enough to send, then turned and cropped as framed", async () => {
  render(<Form />);
  await press("Choose photo");
  expect(onChange).toHaveBeenLastCalledWith(expect.objectContaining({ width: 1350, height: 1800 }));
  expect(onBusyChange.mock.calls).toEqual([[true], [false]]);

  await press("Rotate photo");
  await press("Crop photo");
  fireEvent.changeText(screen.getByLabelText("Left (%)"), "60");
  const applyCrop = () =>
    act(async () => {
      const [, apply] = screen.getAllByRole("button", { name: "Crop photo" });
      if (apply) fireEvent.press(apply);
    });
  await applyCrop();
  expect(onError).toHaveBeenLastCalledWith("The crop must stay within the photo.");
  fireEvent.changeText(screen.getByLabelText("Width (%)"), "40");
  await applyCrop();
  expect(steps).toEqual([
    ["resize", { height: 1800 }],
    ["rotate", 90],
    ["crop", expect.objectContaining({ originY: 0 })],
  ]);
  expect(onError).toHaveBeenLastCalledWith(null);
  expect(screen.queryByLabelText("Left (%)")).toBeNull();
});

test("without the camera's permission the photo stays as it was", async () => {
  jest.mocked(requestCameraPermissionsAsync).mockResolvedValue({ granted: false } as never);
  render(<Form first={saved} />);
  await press("Take photo");
  expect(onError).toHaveBeenLastCalledWith("Camera permission is required to take a photo.");
  expect(onChange).not.toHaveBeenCalled();
  expect(onBusyChange).toHaveBeenLastCalledWith(false);
});

test("nothing is told of a photo that is chosen after the field has gone", async () => {
  let choose: (picked: never) => void = () => {};
  jest
    .mocked(launchImageLibraryAsync)
    .mockReturnValue(new Promise((resolve) => (choose = resolve)));
  render(<Form />);
  await press("Choose photo");
  screen.unmount();
  await act(async () =>
    choose({ canceled: false, assets: [{ uri: "file:///late.jpg" }] } as never),
  );
  expect(onChange).not.toHaveBeenCalled();
  expect(onBusyChange.mock.calls).toEqual([[true]]);
});
