import { Platform } from "react-native";

/** For lists whose last rows lie behind the keyboard. A browser would take the cursor away at any scrolling. */
export const DISMISS_BY_DRAG = Platform.OS === "web" ? "none" : "on-drag";

interface Field {
  focus: () => void;
  blur: () => void;
}

/** What Android needs to make a window the foremost, when it opens or the one above it closes. */
const WINDOW_CHANGE_MS = 150;

/**
 * Gives a field the keyboard in a window that is only just coming to the front: before it is there, Android
 * refuses and tells nobody. Returns how to stop it.
 */
export function showKeyboardSoon(findField: () => Field | null): () => void {
  const timer = setTimeout(() => {
    const field = findField();
    // A field that has the focus already doesn't ask for the keyboard again.
    field?.blur();
    field?.focus();
  }, WINDOW_CHANGE_MS);
  return () => clearTimeout(timer);
}
