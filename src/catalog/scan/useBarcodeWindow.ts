import { useEffect, useEffectEvent, useRef, useState } from "react";

import { useTranslation } from "@/backend/i18n";

import { classifyBarcode } from "../isbn";
import { canReadPhotos } from "./photoIsbn";

const WINDOW_MS = 2500;

interface BarcodeWindowOptions {
  onIsbn: (isbn: string) => void;
  /** The window has closed without an ISBN; the notice says what was seen in its place. */
  onNothing: (notice: string) => void;
}

/** The moment after a press in which barcodes count. The first ISBN ends it. */
export function useBarcodeWindow({ onIsbn, onNothing }: BarcodeWindowOptions) {
  const { t } = useTranslation();
  const [isOpen, setIsOpen] = useState(false);
  // The camera reports faster than the state can follow.
  const opened = useRef<{ notice: string | null } | null>(null);

  function close() {
    opened.current = null;
    setIsOpen(false);
  }

  const endWithoutIsbn = useEffectEvent(() => {
    const noBarcode = t(canReadPhotos ? "scan.noBarcodeTryText" : "scan.noBarcode");
    const notice = opened.current?.notice ?? noBarcode;
    close();
    onNothing(notice);
  });
  useEffect(() => {
    if (!isOpen) return;
    const timer = setTimeout(() => endWithoutIsbn(), WINDOW_MS);
    return () => clearTimeout(timer);
  }, [isOpen]);

  return {
    isOpen,
    open() {
      opened.current ??= { notice: null };
      setIsOpen(true);
    },
    close,
    handleBarcode(code: string) {
      if (!opened.current) return;
      const barcode = classifyBarcode(code);
      if (barcode.kind === "isbn") {
        close();
        onIsbn(barcode.isbn);
      } else if (barcode.kind === "upc") {
        opened.current.notice ??= t(canReadPhotos ? "scan.upcCodeTryText" : "scan.upcCode");
      } else if (barcode.kind === "other") {
        const key = canReadPhotos ? "scan.notIsbnTryText" : "scan.notIsbn";
        opened.current.notice ??= t(key, { code });
      }
    },
  };
}
