/** Spread on a group of controls: a browser's arrow keys then move between them. */
export const arrowKeys = {};

/** For the control that a keyboard begins with. */
export const focusInBrowser = undefined;
