import {
  type CSSProperties,
  type KeyboardEvent,
  type SyntheticEvent,
  useCallback,
  useState,
} from "react";
import { createPortal } from "react-dom";

import { DOUBLE_TAP_MS } from "./doubleTap";
import { useDebounced } from "./hooks";
import type { ModalLayerProps } from "./ModalLayer";
import { useBrowserBack } from "./useBrowserLeave";
import { useTheme } from "./useTheme";

/** The browser's own dialog: it keeps the focus inside, and gives it back at the end. */
export function ModalLayer({ visible, ...props }: ModalLayerProps) {
  return visible ? createPortal(<OpenLayer {...props} />, document.body) : null;
}

function OpenLayer({ title, entrance, onBack, children }: Omit<ModalLayerProps, "visible">) {
  const { overlay } = useTheme();
  const [isOpen, setIsOpen] = useState(false);
  const isNew = useDebounced(isOpen ? title : null, DOUBLE_TAP_MS) !== title;
  useBrowserBack(true, onBack);

  // Kept the same by hand: another function would close the dialog and open it anew.
  const open = useCallback((dialog: HTMLDialogElement) => {
    dialog.showModal();
    // What is inside comes only now, so that a field which asks for the focus gets it.
    setIsOpen(true);
    return () => dialog.close();
  }, []);

  // What was just opened can't be answered by the second half of the double tap that opened it.
  function stopEarlyKey(event: KeyboardEvent<HTMLDialogElement>) {
    const isText = event.target instanceof HTMLElement && event.target.matches("input, textarea");
    const isPress = event.key === "Enter" || event.key === " ";
    if (isPress && !isText && isNew) stop(event);
  }

  function handleCancel(event: SyntheticEvent<HTMLDialogElement>) {
    // A file field inside tells its own "cancel" this way, too.
    if (event.target !== event.currentTarget) return;
    event.preventDefault();
    onBack();
  }

  return (
    <dialog
      ref={open}
      className={`layer ${entrance}`}
      aria-label={title}
      style={{ ...layer, backgroundColor: overlay, pointerEvents: isNew ? "none" : "auto" }}
      onKeyDownCapture={stopEarlyKey}
      onClickCapture={isNew ? stop : undefined}
      onCancel={handleCancel}
      // Browsers close a dialog that refuses twice; whether it goes is for its owner to say.
      onClose={({ target, currentTarget }) => {
        if (target === currentTarget) currentTarget.showModal();
      }}
    >
      {isOpen && children}
    </dialog>
  );
}

function stop(event: SyntheticEvent): void {
  event.preventDefault();
  event.stopPropagation();
}

const layer: CSSProperties = {
  position: "fixed",
  inset: 0,
  boxSizing: "border-box",
  width: "100%",
  maxWidth: "none",
  height: "100%",
  maxHeight: "none",
  margin: 0,
  padding: 0,
  border: "none",
  outline: "none",
  overflow: "hidden",
  display: "flex",
  flexDirection: "column",
};
