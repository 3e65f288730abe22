/** Only a browser names its pages outside them. */
export function useDocumentTitle(): void {}
