import { type ComponentProps, type ReactNode, useEffect, useRef } from "react";
import { View } from "react-native";

interface ListCellProps extends ComponentProps<typeof View> {
  cellKey: string;
  index: number;
  item: unknown;
  children: ReactNode;
}

/**
 * A browser tells where a row lies only when its size changes. Rows that others have pushed along tell it
 * here, or the list loses track of what is in view and draws everything it has.
 */
export function ListCell({ cellKey, index, item, onLayout, ...props }: ListCellProps) {
  const cell = useRef<View>(null);
  useEffect(() => {
    cell.current?.measure((x, y, width, height) =>
      onLayout?.({ nativeEvent: { layout: { x, y, width, height } } } as never),
    );
  }, [index, onLayout]);
  return <View {...props} ref={cell} onLayout={onLayout} />;
}
