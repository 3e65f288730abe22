import { type CSSProperties, useEffect, useEffectEvent, useRef, useState } from "react";

import type * as phone from "./ScannerCamera";

/** The browser's own reader of barcodes, which not every browser has. */
interface BarcodeReader {
  detect: (source: HTMLVideoElement) => Promise<{ rawValue: string }[]>;
}
interface BarcodeReaderClass {
  new (options: { formats: string[] }): BarcodeReader;
  getSupportedFormats: () => Promise<string[]>;
}
declare global {
  var BarcodeDetector: BarcodeReaderClass | undefined;
}

const FORMATS = ["ean_13", "ean_8", "upc_a", "upc_e"];
const READING_PAUSE_MS = 100;

export const hasCameraControls: typeof phone.hasCameraControls = false;

export const useCanScan: typeof phone.useCanScan = () => useCameraAccess().access !== "missing";

export const useCameraAccess: typeof phone.useCameraAccess = () => {
  const [access, setAccess] = useState<phone.CameraAccess>(() =>
    hasReader() ? "unknown" : "missing",
  );

  useEffect(() => {
    let isShown = true;
    void canScan().then((can) => {
      if (isShown) setAccess(can ? "refused" : "missing");
    });
    return () => {
      isShown = false;
    };
  }, []);

  return {
    access,
    async ask() {
      try {
        stop(await openCamera());
        setAccess("allowed");
      } catch (error) {
        const isMissing = error instanceof DOMException && error.name === "NotFoundError";
        setAccess(isMissing ? "missing" : "refused");
      }
    },
  };
};

const hasReader = () => Boolean(globalThis.BarcodeDetector) && "mediaDevices" in navigator;

/** Some browsers know the reader by name but no kind of barcode. */
async function canScan(): Promise<boolean> {
  if (!globalThis.BarcodeDetector || !hasReader()) return false;
  const formats = globalThis.BarcodeDetector.getSupportedFormats();
  return formats.then(
    (known) => known.includes("ean_13"),
    () => false,
  );
}

function openCamera(): Promise<MediaStream> {
  return navigator.mediaDevices.getUserMedia({ video: { facingMode: "environment" } });
}

function stop(stream: MediaStream): void {
  for (const track of stream.getTracks()) track.stop();
}

export function ScannerCamera({ isFrozen, onBarcode }: phone.ScannerCameraProps) {
  const video = useRef<HTMLVideoElement>(null);
  const isReading = onBarcode !== undefined;
  const report = useEffectEvent((code: string) => onBarcode?.(code));

  useEffect(() => {
    const view = video.current;
    const opening = openCamera();
    opening.then(
      (stream) => {
        if (view) view.srcObject = stream;
      },
      // Taken by another program, say: the picture stays dark, and typing still works.
      () => undefined,
    );
    return () => void opening.then(stop, () => undefined);
  }, []);

  useEffect(() => {
    if (isFrozen) video.current?.pause();
    else video.current?.play().catch(() => undefined);
  }, [isFrozen]);

  useEffect(() => {
    const Reader = globalThis.BarcodeDetector;
    if (!isReading || !Reader) return;
    const reader = new Reader({ formats: FORMATS });
    let timer: ReturnType<typeof setTimeout>;
    let isOver = false;
    const read = async () => {
      // Before the first picture there is nothing to read, which the reader calls an error.
      const codes = video.current ? await reader.detect(video.current).catch(() => []) : [];
      if (isOver) return;
      for (const { rawValue } of codes) report(rawValue);
      timer = setTimeout(() => void read(), READING_PAUSE_MS);
    };
    void read();
    return () => {
      isOver = true;
      clearTimeout(timer);
    };
  }, [isReading]);

  return <video ref={video} autoPlay muted playsInline style={picture} />;
}

const picture: CSSProperties = {
  position: "absolute",
  width: "100%",
  height: "100%",
  objectFit: "cover",
};
