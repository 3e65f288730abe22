import { useRef, useState } from "react";
import type { LayoutChangeEvent, ScrollView, View } from "react-native";

import type { ScrollHost } from "@/ui/EdgeScroller";

/** What a drag near the edges and a jump to a row need to know of the page's scroll view. */
export function useReorderScroll() {
  const frame = useRef<View>(null);
  const view = useRef<ScrollView>(null);
  const measures = useRef({
    top: 0,
    height: 0,
    offset: 0,
    contentHeight: 0,
    listTop: 0,
    listHeight: 0,
  });
  const [host] = useState<ScrollHost>(() => ({
    measure: () => {
      const { top, height, offset, contentHeight } = measures.current;
      return { top, height, offset, maxOffset: Math.max(0, contentHeight - height) };
    },
    scrollTo: (offset) => {
      measures.current.offset = offset;
      view.current?.scrollTo({ y: offset, animated: false });
    },
  }));

  return {
    host,
    /** Brings a row into the upper third of the page; `part` of the list lies above it. */
    showRow(part: number) {
      const { height, maxOffset } = host.measure();
      const { listTop, listHeight } = measures.current;
      const wanted = listTop + part * listHeight - height / 3;
      host.scrollTo(Math.max(0, Math.min(maxOffset, wanted)));
    },
    frameProps: {
      ref: frame,
      onLayout: () =>
        frame.current?.measureInWindow((_x, top, _width, height) => {
          Object.assign(measures.current, { top, height });
        }),
    },
    viewProps: {
      ref: view,
      scrollEventThrottle: 16,
      onScroll: ({ nativeEvent }: { nativeEvent: { contentOffset: { y: number } } }) => {
        measures.current.offset = nativeEvent.contentOffset.y;
      },
      onContentSizeChange: (_width: number, height: number) => {
        measures.current.contentHeight = height;
      },
    },
    listProps: {
      onLayout: ({ nativeEvent: { layout } }: LayoutChangeEvent) => {
        Object.assign(measures.current, { listTop: layout.y, listHeight: layout.height });
      },
    },
  };
}
