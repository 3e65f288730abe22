import type * as phone from "./photoIsbn";

// No browser reads the text of a picture by itself.
export const canReadPhotos: typeof phone.canReadPhotos = false;

export const readIsbnFromPhoto: typeof phone.readIsbnFromPhoto = () => Promise.resolve(null);
