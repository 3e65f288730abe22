import { createContext, type RefObject, use, useRef } from "react";
import type { LayoutChangeEvent, ScrollView, View } from "react-native";

import { Spacing } from "./theme";

/** Of the page or sheet around. */
export const PageScrollContext = createContext<RefObject<ScrollView | null> | null>(null);

/** What the types leave out. */
type Scroller = ScrollView & { getInnerViewRef: () => View | null };

/**
 * For a part of a page that shrinks when its reader is done at its end, such as a long form that closes:
 * the page goes back to it, instead of showing what stood far below.
 */
export function useKeptInView() {
  const scroller = use(PageScrollContext);
  const ref = useRef<View>(null);
  const lastHeight = useRef(0);

  function onLayout({ nativeEvent }: LayoutChangeEvent): void {
    const { height } = nativeEvent.layout;
    const hasShrunk = height > 0 && height < lastHeight.current;
    lastHeight.current = height;
    const page = scroller?.current as Scroller | null | undefined;
    const content = page?.getInnerViewRef();
    if (!hasShrunk || !page || !content) return;

    ref.current?.measureLayout(content, (_left, top) => {
      content.measureInWindow((_contentX, contentY) => {
        page.getNativeScrollRef()?.measureInWindow((_pageX, pageY) => {
          const isOutOfSight = contentY + top + height < pageY + Spacing.six;
          if (isOutOfSight) page.scrollTo({ y: top - Spacing.three, animated: false });
        });
      });
    });
  }
  return { ref, onLayout };
}
