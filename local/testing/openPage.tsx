import { act } from "@testing-library/react-native";
import { type Href, router, Stack } from "expo-router";
import { renderRouter } from "expo-router/testing-library";
import type { ComponentType } from "react";

import { AuthProvider } from "@/account/AuthProvider";

/** Opens a page of the app above an empty start, for whoever is signed in. `/elsewhere` is another one to go to. */
export function openPage(route: string, page: ComponentType, address: string): void {
  renderRouter(
    {
      _layout: () => (
        <AuthProvider>
          <Stack />
        </AuthProvider>
      ),
      index: () => null,
      elsewhere: () => null,
      [route]: page,
    },
    { initialUrl: "/" },
  );
  jest.useRealTimers(); // The renderer brings false ones.
  act(() => router.push(address as Href));
}
