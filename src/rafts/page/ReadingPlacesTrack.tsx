import Lock from "lucide-react-native/icons/lock";
import { type ReactNode, useEffect } from "react";
import { useTranslation } from "react-i18next";
import { type StyleProp, StyleSheet, View, type ViewStyle } from "react-native";
import Animated, { useAnimatedStyle, useSharedValue, withTiming } from "react-native-reanimated";

import { Avatar } from "@/ui/Avatar";
import { useTextScale } from "@/ui/displayPreferences";
import { useWidth } from "@/ui/hooks";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { useTheme } from "@/ui/useTheme";

import { groupByPlace, type PlaceGroup, type TrackReader } from "../members";
import { isFinished, useFormatPercent } from "./placeTexts";

const PIN_HEIGHT = 26;
const BAR_HEIGHT = 44;
/** The book's first and last page lie this far inside the bar's round ends. */
const END_INSET = 22;
/** Readers closer together than this stand in one group. */
const GROUP_WIDTH = 44;
const MARKER = 30;
const MARKER_STEP = 12;
const LABEL_WIDTH = 64;
const LOCK_WIDTH = 128;

interface ReadingPlacesTrackProps {
  others: readonly TrackReader[];
  myPercent: number;
  /** Where the next message can be read that was written further ahead. */
  nextUnlockPercent?: number;
}

/**
 * The book as one bar, with everybody at their place. Screen readers have the list of readers instead,
 * which says the same.
 */
export function ReadingPlacesTrack(props: ReadingPlacesTrackProps) {
  const { others, myPercent, nextUnlockPercent } = props;
  const palette = useTheme();
  const textScale = useTextScale();
  const [width, onLayout] = useWidth();
  const usableWidth = Math.max(0, width - 2 * END_INSET);
  const xOf = (percent: number) =>
    END_INSET + (usableWidth * Math.min(100, Math.max(0, percent))) / 100;
  const groups = usableWidth > 0 ? groupByPlace(others, (GROUP_WIDTH / usableWidth) * 100) : [];
  const myX = xOf(myPercent);

  return (
    <View aria-hidden onLayout={onLayout} style={styles.track}>
      <View style={{ height: PIN_HEIGHT * textScale + Spacing.two }}>
        {width > 0 && <MyPin percent={myPercent} x={myX} trackWidth={width} />}
      </View>
      <View style={[styles.bar, { backgroundColor: palette.backgroundElement }]}>
        {width > 0 && myPercent > 0 && (
          <Glide x={myX - width}>
            <View style={[styles.read, { width, backgroundColor: palette.accentSurface }]}>
              <View style={[styles.myLine, { backgroundColor: palette.accent }]} />
            </View>
          </Glide>
        )}
      </View>
      <View style={{ height: 22 * textScale }}>
        {groups.map((group) => (
          <GroupMarkers key={group.readers[0]?.userId} group={group} xOf={xOf} trackWidth={width} />
        ))}
      </View>
      {width > 0 && nextUnlockPercent !== undefined && (
        <NextMessage x={holdInside(xOf(nextUnlockPercent), LOCK_WIDTH, width)} />
      )}
    </View>
  );
}

/** The left edge of a box that stands centred on `x`, as far as the track's ends allow it. */
function holdInside(x: number, boxWidth: number, trackWidth: number): number {
  return Math.max(0, Math.min(x - boxWidth / 2, trackWidth - boxWidth));
}

function MyPin({ percent, x, trackWidth }: { percent: number; x: number; trackWidth: number }) {
  const { t } = useTranslation();
  const formatPercent = useFormatPercent();
  const { accent } = useTheme();
  const textScale = useTextScale();
  const [width, onLayout] = useWidth();
  const height = PIN_HEIGHT * textScale;

  return (
    <>
      <Glide x={x - 5} style={{ top: height - 7 }}>
        <View style={[styles.pointer, { backgroundColor: accent }]} />
      </Glide>
      {/* Once its width is known it stands where it belongs, rather than glide there. */}
      <Glide key={width > 0 ? "placed" : "new"} x={holdInside(x, width, trackWidth)}>
        <View onLayout={onLayout} style={[styles.pin, { height, backgroundColor: accent }]}>
          <ThemedText numberOfLines={1} themeColor="background" style={styles.pinText}>
            {t("sharedReads.track.you", { percent: formatPercent(percent) })}
          </ThemedText>
        </View>
      </Glide>
    </>
  );
}

interface GroupMarkersProps {
  group: PlaceGroup;
  xOf: (percent: number) => number;
  trackWidth: number;
}

/** The pictures of a group stand on the bar, its places below it. */
function GroupMarkers({ group, xOf, trackWidth }: GroupMarkersProps) {
  const { background, text } = useTheme();
  const labelWidth = LABEL_WIDTH * useTextScale();
  const describeGroup = useGroupText();
  const { from, readers } = group;
  const shown = readers.slice(0, 2);
  const width = MARKER + (shown.length - 1) * MARKER_STEP;

  return (
    <>
      <Glide x={holdInside(xOf(from), width, trackWidth)} style={styles.markers}>
        {shown.map(({ userId, name, avatarUrl }, index) => (
          <View
            key={userId}
            style={[
              styles.marker,
              { left: index * MARKER_STEP, borderColor: background, backgroundColor: background },
            ]}
          >
            <Avatar url={avatarUrl} name={name} size={MARKER - 4} />
          </View>
        ))}
        {readers.length > 1 && (
          <View
            style={[
              styles.count,
              { left: width - 9, borderColor: background, backgroundColor: text },
            ]}
          >
            <ThemedText themeColor="background" style={styles.countText}>
              {readers.length}
            </ThemedText>
          </View>
        )}
      </Glide>
      <Glide
        x={holdInside(xOf(from), labelWidth, trackWidth)}
        style={[styles.label, { width: labelWidth }]}
      >
        <ThemedText
          numberOfLines={1}
          themeColor={isFinished(from) ? "success" : "textSecondary"}
          style={styles.labelText}
        >
          {describeGroup(group)}
        </ThemedText>
      </Glide>
    </>
  );
}

function useGroupText(): (group: PlaceGroup) => string {
  const { t } = useTranslation();
  const formatPercent = useFormatPercent();
  return (group) => {
    if (isFinished(group.from)) return t("sharedReads.members.finished");
    const [from, to] = [formatPercent(group.from), formatPercent(group.to)];
    return from === to ? from : t("sharedReads.track.range", { from, to });
  };
}

function NextMessage({ x }: { x: number }) {
  const { t } = useTranslation();
  const { textSecondary } = useTheme();
  return (
    <View style={[styles.next, { marginLeft: x }]}>
      <Lock size={12} color={textSecondary} />
      <ThemedText numberOfLines={1} themeColor="textSecondary" style={styles.labelText}>
        {t("sharedReads.track.nextMessage")}
      </ThemedText>
    </View>
  );
}

interface GlideProps {
  /** From the track's left end. */
  x: number;
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
}

/** Moves to its new place when somebody has read on. */
function Glide({ x, style, children }: GlideProps) {
  const place = useSharedValue(x);
  useEffect(() => place.set(withTiming(x, { duration: 400 })), [place, x]);
  const position = useAnimatedStyle(() => ({ transform: [{ translateX: place.get() }] }));
  return <Animated.View style={[styles.glide, style, position]}>{children}</Animated.View>;
}

const styles = StyleSheet.create({
  track: { paddingBottom: Spacing.two },
  glide: { position: "absolute", left: 0, top: 0 },
  pin: { borderRadius: 13, paddingHorizontal: 10, justifyContent: "center" },
  pinText: { fontSize: 13, lineHeight: 18, fontWeight: 700 },
  pointer: { width: 10, height: 10, transform: [{ rotate: "45deg" }] },
  bar: { height: BAR_HEIGHT, borderRadius: BAR_HEIGHT / 2, overflow: "hidden" },
  read: { height: BAR_HEIGHT },
  myLine: { position: "absolute", right: -1.5, top: 0, bottom: 0, width: 3 },
  // Above their labels' row, in the middle of the bar.
  markers: { top: -(BAR_HEIGHT + MARKER) / 2, height: MARKER },
  marker: {
    position: "absolute",
    width: MARKER,
    height: MARKER,
    borderWidth: 2,
    borderRadius: MARKER / 2,
  },
  count: {
    position: "absolute",
    top: -6,
    width: 18,
    height: 18,
    borderRadius: 9,
    borderWidth: 1.5,
    justifyContent: "center",
    alignItems: "center",
  },
  countText: { fontSize: 11, lineHeight: 14, fontWeight: 700 },
  label: { top: Spacing.one },
  labelText: { fontSize: 12, lineHeight: 18, textAlign: "center" },
  next: {
    width: LOCK_WIDTH,
    paddingTop: Spacing.half,
    flexDirection: "row",
    justifyContent: "center",
    alignItems: "center",
    gap: Spacing.one,
  },
});
