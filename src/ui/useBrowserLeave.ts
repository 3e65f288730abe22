/** Only a browser has ways out of a page that the router doesn't hear of in time. */
export function useBrowserLeave(_isGuarded: boolean, _onBack: (goBack: () => void) => void): void {}

export const useBrowserBack = useBrowserLeave;

/** Closing or reloading the page; on a phone nothing like it asks first. */
export function useBrowserClose(_isGuarded: boolean): void {}
