import { router, Stack } from "expo-router";
import ChevronLeft from "lucide-react-native/icons/chevron-left";
import ChevronRight from "lucide-react-native/icons/chevron-right";
import { type ReactNode, useEffect, useState } from "react";
import { Animated, Platform, StyleSheet, View } from "react-native";
import { Gesture, GestureDetector, PointerType } from "react-native-gesture-handler";

import { useTranslation } from "@/backend/i18n";
import {
  getShelfBook,
  getShelfOrder,
  getShelfPlace,
  loadMoreOfShelf,
  type ShelfPlace,
} from "@/library/shelfOrder";
import { useOwnPage } from "@/navigation/navigation";
import { prefetchBookCover } from "@/ui/BookCover";
import { UnsavedChangesProvider, useDraftTracker } from "@/ui/drafts";
import { useFormatLocale } from "@/ui/formatLocale";
import { IconButton } from "@/ui/IconButton";
import { useTabContentWidth } from "@/ui/layout";
import { SidewaysDragContext } from "@/ui/Screen";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { DiscardMenu, LeaveQuestion } from "@/ui/UnsavedChangesGuard";

import { isTyping } from "./isTyping";
import { bookPagePreloads } from "./pageData";
import { useArrowKeys } from "./useArrowKeys";

/** A drag this long, or this quick in points a millisecond, turns to the next book. */
const PAGING_DISTANCE = 72;
const PAGING_SPEED = 0.5;
/** Left of this the system's own back gesture begins. */
const BACK_GESTURE_WIDTH = 32;
/** The neighbours wait until the page's own requests are on their way. */
const PRELOAD_DELAY_MS = 300;
const useNativeDriver = Platform.OS !== "web";

type Direction = "next" | "previous";

interface BookPageFrameProps {
  workId: string;
  isFromShelf: boolean;
  children: ReactNode;
}

/** Turns from book to book along the shelf, and guards what is being typed on the page. */
export function BookPageFrame({ workId, isFromShelf, children }: BookPageFrameProps) {
  const { t } = useTranslation();
  const { tracker, hasUnsavedChanges } = useDraftTracker();
  const [pendingMove, setPendingMove] = useState<Direction | null>(null);
  const place = useShelfPlace(workId, isFromShelf);
  const slide = useSlide(workId);

  function move(direction: Direction) {
    const target = place?.[direction];
    if (target) slide.moveTo(target, direction === "next" ? -1 : 1);
  }

  function go(direction: Direction) {
    if (!place?.[direction] || slide.isSliding) return slide.settle();
    if (!hasUnsavedChanges) return move(direction);
    slide.settle();
    setPendingMove(direction);
  }

  useArrowKeys(place ? go : null);

  const message = t("book.unsaved.message");
  return (
    <UnsavedChangesProvider tracker={tracker}>
      {place ? (
        <>
          <Stack.Screen options={{ headerTitle: () => <ShelfPager place={place} onGo={go} /> }} />
          <GestureDetector
            gesture={createPagingGesture(place, slide, go)}
            userSelect="auto"
            enableContextMenu
          >
            <Animated.View style={[styles.page, { transform: [{ translateX: slide.offset }] }]}>
              <SidewaysDragContext value>{children}</SidewaysDragContext>
            </Animated.View>
          </GestureDetector>
        </>
      ) : (
        <View style={styles.page}>{children}</View>
      )}
      {/* A step in the browser's history to the book before closes this one. */}
      <LeaveQuestion key={workId} isNeeded={hasUnsavedChanges} message={message} />
      <DiscardMenu
        isAsked={pendingMove !== null}
        isNeeded={hasUnsavedChanges}
        message={message}
        onKeep={() => setPendingMove(null)}
        onLeave={() => {
          setPendingMove(null);
          if (pendingMove) move(pendingMove);
        }}
      />
    </UnsavedChangesProvider>
  );
}

/** Where the book stands on the shelf it was opened from; its neighbours are loaded ahead. */
function useShelfPlace(workId: string, isFromShelf: boolean): ShelfPlace | null {
  const [order, setOrder] = useState(() => (isFromShelf ? getShelfOrder() : null));
  const [leftWorkId, setLeftWorkId] = useState<string | null>(null);
  const [shownWorkId, setShownWorkId] = useState(workId);
  if (shownWorkId !== workId) {
    setLeftWorkId(shownWorkId);
    setShownWorkId(workId);
  }

  const place = order && getShelfPlace(order, workId);
  const { next = null, previous = null } = place ?? {};
  useEffect(() => {
    const timer = setTimeout(() => {
      for (const neighbour of [next, previous]) {
        if (!neighbour || neighbour === leftWorkId) continue;
        bookPagePreloads.preload(neighbour);
        prefetchBookCover(getShelfBook(neighbour)?.coverUrl);
      }
    }, PRELOAD_DELAY_MS);
    return () => clearTimeout(timer);
  }, [next, previous, leftWorkId]);
  useEffect(() => () => bookPagePreloads.clear(), []);

  const isLastLoaded = place !== null && next === null && place.hasMore;
  useEffect(() => {
    if (!isLastLoaded) return;
    let isShown = true;
    void loadMoreOfShelf().then((longer) => {
      if (longer && isShown) setOrder(longer);
    });
    return () => {
      isShown = false;
    };
  }, [isLastLoaded, workId]);

  return place;
}

/** Moves the page aside, and the next book in from the other side. */
function useSlide(workId: string) {
  const page = useOwnPage();
  const width = useTabContentWidth();
  const [offset] = useState(() => new Animated.Value(0));
  const [isSliding, setIsSliding] = useState(false);

  const animateTo = (toValue: number, duration: number, then: () => void) => {
    Animated.timing(offset, { toValue, duration, useNativeDriver }).start(then);
  };
  return {
    offset,
    isSliding,
    settle() {
      Animated.spring(offset, { toValue: 0, useNativeDriver }).start();
    },
    moveTo(target: string, side: -1 | 1) {
      if (target === workId) return;
      setIsSliding(true);
      bookPagePreloads.expect(target);
      animateTo(side * width, 150, () => {
        // The reader may have gone on meanwhile: the parameter would then go to another page.
        if (page.isShown()) {
          router.setParams({ workId: target });
          offset.setValue(-side * width);
        }
        animateTo(0, 200, () => setIsSliding(false));
      });
    },
  };
}

type Slide = ReturnType<typeof useSlide>;

/** Takes over from the page's own controls only for a drag that clearly goes sideways. */
function createPagingGesture(place: ShelfPlace, slide: Slide, go: (direction: Direction) => void) {
  return Gesture.Pan()
    .enabled(!slide.isSliding)
    .hitSlop({ left: -BACK_GESTURE_WIDTH })
    .activeOffsetX([-24, 24])
    .failOffsetY([-12, 12])
    .runOnJS(true)
    .onUpdate(({ translationX, pointerType }) => {
      if (pointerType === PointerType.MOUSE || isTyping()) return;
      const hasNeighbour = translationX < 0 ? place.next !== null : place.previous !== null;
      slide.offset.setValue(hasNeighbour ? translationX : translationX / 4);
    })
    .onEnd(({ translationX, velocityX, pointerType }, isDone) => {
      // A mouse selects text; its reader has the pager and the arrow keys.
      if (pointerType === PointerType.MOUSE || isTyping()) return;
      const speed = velocityX / 1000;
      // The system may take a drag away.
      if (!isDone) slide.settle();
      else if (translationX < -PAGING_DISTANCE || speed < -PAGING_SPEED) go("next");
      else if (translationX > PAGING_DISTANCE || speed > PAGING_SPEED) go("previous");
      else slide.settle();
    });
}

interface ShelfPagerProps {
  place: ShelfPlace;
  onGo: (direction: Direction) => void;
}

function ShelfPager({ place, onGo }: ShelfPagerProps) {
  const { t } = useTranslation();
  const locale = useFormatLocale();
  const position = t(place.hasMore ? "book.browse.positionOfMore" : "book.browse.position", {
    position: place.position.toLocaleString(locale),
    total: place.total.toLocaleString(locale),
  });
  return (
    <View style={styles.pager}>
      <IconButton
        icon={ChevronLeft}
        label={t("book.browse.previous")}
        onPress={() => onGo("previous")}
        disabled={!place.previous}
        isPlain
      />
      <ThemedText type="smallBold" aria-label={t("book.browse.positionLabel", { position })}>
        {position}
      </ThemedText>
      <IconButton
        icon={ChevronRight}
        label={t("book.browse.next")}
        onPress={() => onGo("next")}
        disabled={!place.next}
        isPlain
      />
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1 },
  pager: { flexDirection: "row", alignItems: "center", gap: Spacing.one },
});
