import { randomUUID } from "expo-crypto";

/**
 * Names something that is sent once, such as a row to add or one visit to a form: what is sent again under
 * the same key happens once.
 */
export const makeRequestKey = (): string => randomUUID();
