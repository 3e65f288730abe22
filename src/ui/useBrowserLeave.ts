// A browser has ways out of a page that the router hears of too late, or never.

export function useBrowserBack(_isGuarded: boolean, _onBack: (goBack: () => void) => void): void {}

export function useBrowserClose(_isGuarded: boolean): void {}
