import { useFocusEffect, useNavigation } from "expo-router";
import { useCallback, useLayoutEffect, useRef } from "react";
import { useWindowDimensions } from "react-native";

/** What the two buttons of a header take away from its title. */
const BUTTONS_WIDTH = 104;

/** Keeps the title and the buttons of a page's header above its column, however wide the window is. */
export function useHeaderColumn(width: number): void {
  const page = useNavigation();
  const margin = Math.max(0, (useWindowDimensions().width - width) / 2);
  useLayoutEffect(() => {
    if (margin === 0) return;
    page.setOptions({
      headerLeftContainerStyle: { paddingLeft: margin },
      headerRightContainerStyle: { paddingRight: margin },
      headerTitleContainerStyle: { maxWidth: width - BUTTONS_WIDTH },
    });
    return () =>
      page.setOptions({
        headerLeftContainerStyle: undefined,
        headerRightContainerStyle: undefined,
        headerTitleContainerStyle: undefined,
      });
  }, [page, margin, width]);
}

/** Lets the keyboard go on where it was when a page comes back: a browser forgets what it hides. */
export function useReturnedFocus(): void {
  const left = useRef<Element | null>(null);
  useFocusEffect(
    useCallback(() => {
      if (left.current instanceof HTMLElement && document.activeElement === document.body) {
        left.current.focus({ preventScroll: true });
      }
      return () => {
        left.current = document.activeElement;
      };
    }, []),
  );
}
