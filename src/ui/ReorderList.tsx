import GripVertical from "lucide-react-native/icons/grip-vertical";
import {
  type ReactNode,
  type RefObject,
  useEffect,
  useEffectEvent,
  useRef,
  useState,
  useSyncExternalStore,
} from "react";
import {
  type AccessibilityActionEvent,
  Animated,
  Platform,
  type StyleProp,
  StyleSheet,
  View,
  type ViewStyle,
} from "react-native";
import { Gesture, GestureDetector } from "react-native-gesture-handler";

import { createStore, type Store } from "@/backend/store";

import { announce } from "./announce";
import { useTextRoom } from "./displayPreferences";
import { EdgeScroller, type ScrollHost } from "./EdgeScroller";
import { getDropIndex, getRowShift } from "./reorder";
import { takeFocus } from "./takeFocus";
import { Spacing } from "./theme";
import { useAnimatedNumber, useGlide } from "./useGlide";
import { useTheme } from "./useTheme";

const SETTLE_MS = 150;

/** What a screen reader calls the moves; one without a name isn't offered. */
export interface MoveLabels {
  up: string;
  down: string;
  top?: string;
  bottom?: string;
}

interface ReorderListProps<Item> {
  items: readonly Item[];
  keyOf: (item: Item) => string;
  /** Every row is this high, and higher with large text. */
  rowHeight: number;
  /** The last move is being saved: no other can start. */
  isBusy: boolean;
  handleLabel: (item: Item) => string;
  handleHint: string;
  moveLabels: MoveLabels;
  renderRow: (item: Item, place: number) => ReactNode;
  /** The list never changes its items; its owner does, and hands them back. */
  onMove: (from: number, to: number) => void;
  testIDPrefix: string;
  /** The scroll view around the list, if it is to scroll while a row is dragged. */
  scroll?: ScrollHost;
  highlightedKey?: string | null;
  style?: StyleProp<ViewStyle>;
  testID?: string;
}

interface Drag {
  /** The place of the row under the finger, -1 for none, and the place where it would land. */
  places: Store<{ from: number; to: number }>;
  /** How far that row is from its place. */
  offset: Animated.Value;
}

const AT_REST = { from: -1, to: -1 };

/** Rows that a reader puts in order by dragging their grips, by keys or by a screen reader. */
export function ReorderList<Item>({ scroll, style, testID, ...props }: ReorderListProps<Item>) {
  const list = { ...props, rowHeight: props.rowHeight * useTextRoom() };
  const [places] = useState(() => createStore(AT_REST));
  const drag: Drag = { places, offset: useAnimatedNumber(0) };
  const [scroller] = useState(() => new EdgeScroller());
  const steppedKeyRef = useRef<string | null>(null);

  useEffect(() => scroller.setHost(scroll ?? null), [scroller, scroll]);
  useEffect(() => () => scroller.stop(), [scroller]);

  return (
    <View style={style} testID={testID}>
      {list.items.map((item, place) => (
        <ReorderRow
          // A row that changes its place starts anew, without the shift of the drag before.
          key={`${list.keyOf(item)} ${place}`}
          list={list}
          item={item}
          place={place}
          drag={drag}
          scroller={scroller}
          steppedKeyRef={steppedKeyRef}
        />
      ))}
    </View>
  );
}

interface ReorderRowProps<Item> {
  list: Omit<ReorderListProps<Item>, "scroll" | "style" | "testID">;
  item: Item;
  place: number;
  drag: Drag;
  scroller: EdgeScroller;
  /**
   * The row that was moved without a drag. Its grip gets the focus back wherever it goes, also when the move
   * is refused, until the reader goes on to something else.
   */
  steppedKeyRef: RefObject<string | null>;
}

function ReorderRow<Item>(props: ReorderRowProps<Item>) {
  const { list, item, place, drag, scroller, steppedKeyRef } = props;
  const palette = useTheme();
  const { rowHeight, testIDPrefix } = list;
  const count = list.items.length;
  const key = list.keyOf(item);
  const isEnabled = count > 1 && !list.isBusy;
  const rowColor = key === list.highlightedKey ? palette.accentSurface : palette.background;

  const canMoveTo = (target: number) =>
    isEnabled && target >= 0 && target < count && target !== place;
  function moveTo(target: number) {
    if (canMoveTo(target)) list.onMove(place, target);
  }
  function stepTo(target: number) {
    if (!canMoveTo(target)) return;
    steppedKeyRef.current = key;
    moveTo(target);
    announce(`${target + 1}/${count}`);
  }

  const moves = isEnabled ? listMoves(list.moveLabels, place, count) : [];
  const moveByKey = useEffectEvent((event: KeyboardEvent) => {
    const target = { ArrowUp: place - 1, ArrowDown: place + 1, Home: 0, End: count - 1 }[event.key];
    if (target === undefined) return;
    event.preventDefault();
    stepTo(target);
  });
  const [grip, setGrip] = useState<View | null>(null);
  useEffect(() => {
    if (grip && steppedKeyRef.current === key) takeFocus(grip);
  }, [grip, steppedKeyRef, key]);
  useEffect(() => {
    if (Platform.OS !== "web" || !grip) return;
    const element = grip as unknown as HTMLElement;
    const onKeyDown = (event: KeyboardEvent) => moveByKey(event);
    // A grip that only moves to its new place loses the focus to nothing.
    const onBlur = ({ relatedTarget }: FocusEvent) => {
      if (relatedTarget && steppedKeyRef.current === key) steppedKeyRef.current = null;
    };
    element.addEventListener("keydown", onKeyDown);
    element.addEventListener("blur", onBlur);
    return () => {
      element.removeEventListener("keydown", onKeyDown);
      element.removeEventListener("blur", onBlur);
    };
  }, [grip, steppedKeyRef, key]);

  return (
    <RowFrame
      place={place}
      rowHeight={rowHeight}
      drag={drag}
      testID={`${testIDPrefix}-row-${key}`}
      style={[
        { borderBottomColor: palette.border, backgroundColor: rowColor },
        place === count - 1 && styles.lastRow,
      ]}
    >
      <GestureDetector
        gesture={createDragGesture({
          isEnabled,
          place,
          count,
          rowHeight,
          drag,
          scroller,
          onDrop: moveTo,
        })}
      >
        <View
          ref={setGrip}
          accessible
          role="button"
          tabIndex={isEnabled ? 0 : -1}
          aria-label={list.handleLabel(item)}
          aria-disabled={!isEnabled}
          accessibilityHint={list.handleHint}
          accessibilityActions={moves.map(({ name, label }) => ({ name, label }))}
          onAccessibilityAction={({ nativeEvent }: AccessibilityActionEvent) => {
            const move = moves.find(({ name }) => name === nativeEvent.actionName);
            if (move) stepTo(move.target);
          }}
          testID={`${testIDPrefix}-handle-${key}`}
          style={[styles.grip, !isEnabled && styles.gripOff]}
        >
          <View aria-hidden>
            <GripVertical size={20} color={palette.textSecondary} />
          </View>
        </View>
      </GestureDetector>
      {list.renderRow(item, place)}
    </RowFrame>
  );
}

interface RowFrameProps {
  place: number;
  rowHeight: number;
  drag: Drag;
  style: StyleProp<ViewStyle>;
  testID: string;
  children: ReactNode;
}

/** Moves a row under the finger or out of its way, without drawing what stands in it again. */
function RowFrame({ place, rowHeight, drag, style, testID, children }: RowFrameProps) {
  const { backgroundSelected } = useTheme();
  const { subscribe, get } = drag.places;
  const isDragged = useSyncExternalStore(subscribe, () => get().from === place);
  const shift = useSyncExternalStore(subscribe, () => getRowShift(place, get().from, get().to));
  const aside = useGlide(shift * rowHeight, SETTLE_MS);

  return (
    <Animated.View
      testID={testID}
      style={[
        styles.row,
        { height: rowHeight },
        style,
        isDragged && [styles.dragged, { backgroundColor: backgroundSelected }],
        { transform: [{ translateY: isDragged ? drag.offset : aside }] },
      ]}
    >
      {children}
    </Animated.View>
  );
}

function listMoves(labels: MoveLabels, place: number, count: number) {
  const last = count - 1;
  return [
    { name: "moveUp", label: labels.up, target: place - 1, isPossible: place > 0 },
    { name: "moveDown", label: labels.down, target: place + 1, isPossible: place < last },
    { name: "moveToTop", label: labels.top, target: 0, isPossible: place > 0 },
    { name: "moveToBottom", label: labels.bottom, target: last, isPossible: place < last },
  ].filter((move) => move.isPossible && move.label !== undefined);
}

interface DragGestureOptions {
  isEnabled: boolean;
  place: number;
  count: number;
  rowHeight: number;
  drag: Drag;
  scroller: EdgeScroller;
  onDrop: (target: number) => void;
}

function createDragGesture(options: DragGestureOptions) {
  const { isEnabled, place, count, rowHeight, drag, scroller, onDrop } = options;

  /** The row stays under the finger, also while the list scrolls, but never leaves the list. */
  const getOffset = () => {
    const lowest = -place * rowHeight;
    return Math.max(lowest, Math.min(lowest + (count - 1) * rowHeight, scroller.travelled()));
  };
  const getLanding = () => getDropIndex(place, getOffset(), rowHeight, count);
  const followFinger = () => {
    drag.offset.setValue(getOffset());
    drag.places.set({ from: place, to: getLanding() });
  };
  const rest = () => {
    scroller.stop();
    drag.places.set(AT_REST);
  };

  return Gesture.Pan()
    .enabled(isEnabled)
    .minDistance(0)
    .runOnJS(true)
    .onStart((event) => {
      scroller.setFinger(event.absoluteY, 0);
      followFinger();
      scroller.start(followFinger);
    })
    .onUpdate((event) => {
      scroller.setFinger(event.absoluteY, event.translationY);
      followFinger();
    })
    .onEnd((_event, isCompleted) => {
      // The system may cancel a drag, such as for a call.
      if (!isCompleted) return;
      const target = getLanding();
      rest();
      onDrop(target);
    })
    .onFinalize(rest);
}

const styles = StyleSheet.create({
  row: {
    flexDirection: "row",
    alignItems: "center",
    gap: Spacing.one,
    borderBottomWidth: StyleSheet.hairlineWidth,
  },
  lastRow: { borderBottomWidth: 0 },
  dragged: { zIndex: 2, elevation: 4, borderRadius: Spacing.two },
  grip: {
    width: 36,
    height: 44,
    justifyContent: "center",
    alignItems: "center",
    cursor: "pointer",
  },
  gripOff: { opacity: 0.4 },
});
