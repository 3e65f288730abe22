/** Longer than the two presses of a double tap are apart. */
export const DOUBLE_TAP_MS = 400;
