// A browser has ways out of a page that the router hears of too late, or never.

export function useBrowserBack(_isGuarded: boolean, _onBack: (goBack: () => void) => void): void {}

export function useBrowserClose(_isGuarded: boolean): void {}

const reasons: (() => boolean)[] = [];

/** For what outlasts its page, but not the app. */
export function askBeforeClosing(isNeeded: () => boolean): void {
  reasons.push(isNeeded);
}

/** Whether the app may not start anew by itself. */
export const hasUnsaved = (): boolean => reasons.some((isNeeded) => isNeeded());
