import { CameraView, useCameraPermissions } from "expo-camera";
import { type Ref, useEffect, useImperativeHandle, useRef } from "react";
import { Linking, StyleSheet } from "react-native";

import type { Photo } from "./photoIsbn";

/** "missing" when nothing here can read barcodes. */
export type CameraAccess = "unknown" | "missing" | "refused" | "allowed";

export interface ScannerCameraProps {
  /** The picture stands still. */
  isFrozen: boolean;
  isTorchOn: boolean;
  /** From 0 to 1. */
  zoom: number;
  /** Gets each code in view, again and again. Left out while nobody asks for one. */
  onBarcode?: (code: string) => void;
  ref?: Ref<ScannerCameraHandle>;
}

export interface ScannerCameraHandle {
  takePhoto: () => Promise<Photo>;
}

/** Whether the light and the zoom can be set. */
export const hasCameraControls: boolean = true;

/** False where nothing can read barcodes: ISBNs are then typed. */
export const useCanScan = (): boolean => true;

export function useCameraAccess(): { access: CameraAccess; ask: () => Promise<void> } {
  const [permission, request] = useCameraPermissions();
  return {
    access: !permission ? "unknown" : permission.granted ? "allowed" : "refused",
    async ask() {
      const couldAsk = permission?.canAskAgain ?? true;
      const answer = await request();
      // The phone no longer shows its question: only its settings help.
      if (!answer.granted && !couldAsk) await Linking.openSettings();
    },
  };
}

/** The camera's picture, which reads the barcodes of books. */
export function ScannerCamera({ isFrozen, isTorchOn, zoom, onBarcode, ref }: ScannerCameraProps) {
  const camera = useRef<CameraView>(null);

  useImperativeHandle(ref, () => ({
    async takePhoto() {
      const photo = await camera.current?.takePictureAsync({ quality: 0.9, shutterSound: false });
      if (!photo) throw new Error("The camera is gone.");
      return photo;
    },
  }));

  useEffect(() => {
    if (!isFrozen) return;
    const view = camera.current;
    view?.pausePreview().catch(() => undefined);
    return () => {
      view?.resumePreview().catch(() => undefined);
    };
  }, [isFrozen]);

  return (
    <CameraView
      ref={camera}
      facing="back"
      enableTorch={isTorchOn}
      zoom={zoom}
      barcodeScannerSettings={BARCODES}
      onBarcodeScanned={onBarcode && (({ data }) => onBarcode(data))}
      style={StyleSheet.absoluteFill}
    />
  );
}

const BARCODES = {
  barcodeTypes: ["ean13" as const, "ean8" as const, "upc_a" as const, "upc_e" as const],
};
