import { useAction } from "@/ui/hooks";

import { getImportErrorText } from "../imports";

/** An action of the import, whose errors come as codes. */
export function useImportAction<Args extends unknown[]>(act: (...args: Args) => Promise<unknown>) {
  return useAction(async (...args: Args) => {
    try {
      await act(...args);
    } catch (failure) {
      throw new Error(getImportErrorText(failure), { cause: failure });
    }
  });
}
