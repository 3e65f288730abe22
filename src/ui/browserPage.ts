// What a phone does for a page by itself.

export function useHeaderColumn(_width: number): void {}

export function useReturnedFocus(): void {}
