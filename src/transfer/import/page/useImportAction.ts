import { useAction } from "@/ui/hooks";

import { getImportErrorText, ImportRequestError } from "../imports";

/**
 * An action of the import, whose errors come as codes. `onGone` reads anew what another device has ended or
 * settled.
 */
export function useImportAction<Args extends unknown[]>(
  act: (...args: Args) => Promise<unknown>,
  onGone?: () => Promise<unknown>,
) {
  return useAction(async (...args: Args) => {
    try {
      await act(...args);
    } catch (failure) {
      if (failure instanceof ImportRequestError && failure.code === "unavailable") await onGone?.();
      throw new Error(getImportErrorText(failure), { cause: failure });
    }
  });
}
