import { Stack } from "expo-router";
import { useEffect, useEffectEvent, useRef, useState } from "react";
import {
  FlatList,
  type NativeScrollEvent,
  type NativeSyntheticEvent,
  StyleSheet,
  View,
} from "react-native";

import { useTranslation } from "@/backend/i18n";
import { showTabStart } from "@/navigation/navigation";
import { Button } from "@/ui/Button";
import { useFormatLocale } from "@/ui/formatLocale";
import { useWidth } from "@/ui/hooks";
import { Screen } from "@/ui/Screen";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";

import { ReviewBookPage } from "./ReviewBookPage";
import { getReviewQueue, type ReviewQueue, setReviewQueue } from "./reviewQueue";
import { useCanScan } from "./ScannerCamera";

const goToBooks = () => showTabStart("(books)", "/", { isLeavingPage: true });

/** Leads through the books that a batch scan has added, one after the other. */
export function ReviewBooksScreen() {
  const { t } = useTranslation();
  const canScan = useCanScan();
  const [queue] = useState(getReviewQueue);
  if (queue) return <BookPager queue={queue} />;
  return (
    <Screen>
      <ThemedText themeColor="textSecondary">
        {t(canScan ? "library.review.empty" : "library.review.emptyWithoutCamera")}
      </ThemedText>
      <Button label={t("library.review.goToBooks")} onPress={goToBooks} />
    </Screen>
  );
}

function BookPager({ queue: { workIds, destination } }: { queue: ReviewQueue }) {
  const { t } = useTranslation();
  const locale = useFormatLocale();
  const pages = useRef<FlatList<string>>(null);
  const [index, setIndex] = useState(0);
  const [width, onLayout] = useWidth();
  const isLast = index === workIds.length - 1;

  /** The position follows the scrolling, so that it never jumps back and forth on the way. */
  function goTo(next: number) {
    pages.current?.scrollToOffset({ offset: next * width });
  }

  // The same page stays in view when the phone is turned or the window changes its size.
  const keepPage = useEffectEvent(() => {
    pages.current?.scrollToOffset({ offset: index * width, animated: false });
  });
  useEffect(() => {
    if (width > 0) keepPage();
  }, [width]);

  function handleScroll({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) {
    // The browser tells of the old offset first when the width changes.
    if (Math.abs(nativeEvent.layoutMeasurement.width - width) > 1) return;
    const shown = Math.round(nativeEvent.contentOffset.x / width);
    if (shown >= 0 && shown < workIds.length) setIndex(shown);
  }

  function finish() {
    setReviewQueue(null);
    goToBooks();
  }

  const position = t("library.review.position", {
    current: (index + 1).toLocaleString(locale),
    total: workIds.length.toLocaleString(locale),
  });
  return (
    <Screen
      scroll={false}
      footer={
        <>
          {!isLast && (
            <ThemedText type="small" themeColor="textSecondary" style={styles.hint}>
              {t("library.review.swipeHint")}
            </ThemedText>
          )}
          <Button
            label={t(isLast ? "library.review.done" : "library.review.nextBook")}
            onPress={isLast ? finish : () => goTo(index + 1)}
          />
        </>
      }
    >
      <Stack.Screen
        options={{
          headerRight: () => (
            <ThemedText themeColor="textSecondary" aria-live="polite" style={styles.position}>
              {position}
            </ThemedText>
          ),
        }}
      />
      <View style={styles.pager} onLayout={onLayout}>
        {width > 0 && (
          <FlatList
            ref={pages}
            data={workIds}
            keyExtractor={(workId) => workId}
            extraData={width}
            renderItem={({ item, index: place }) => (
              <ReviewBookPage
                workId={item}
                destination={destination}
                width={width}
                onPrevious={place > 0 ? () => goTo(place - 1) : null}
                onNext={place < workIds.length - 1 ? () => goTo(place + 1) : null}
              />
            )}
            getItemLayout={(_, place) => ({ length: width, offset: width * place, index: place })}
            initialNumToRender={2}
            windowSize={3}
            horizontal
            pagingEnabled
            showsHorizontalScrollIndicator={false}
            onScroll={handleScroll}
            scrollEventThrottle={64}
          />
        )}
      </View>
    </Screen>
  );
}

const styles = StyleSheet.create({
  hint: { textAlign: "center" },
  position: { paddingHorizontal: Spacing.three },
  pager: { flex: 1, margin: -Spacing.three },
});
