import { createDeviceStore } from "./deviceStore";

/** Each of a browser's tabs has its own, which goes with it. */
export const windowStore = createDeviceStore(() => sessionStorage);

/** The code's address changes with the code. */
export const BUILD = document.querySelector<HTMLScriptElement>("script[src]")?.src ?? null;
