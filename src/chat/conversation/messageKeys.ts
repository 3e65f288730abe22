/** Spread on a chat: with a browser's keyboard one comes past one message only, not past all of them. */
export const messageKeys = {};
