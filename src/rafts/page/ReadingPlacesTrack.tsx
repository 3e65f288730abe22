import Lock from "lucide-react-native/icons/lock";
import type { ReactNode } from "react";
import {
  Animated,
  type ColorValue,
  type StyleProp,
  StyleSheet,
  View,
  type ViewStyle,
} from "react-native";
import Svg, { Path } from "react-native-svg";

import { useTranslation } from "@/backend/i18n";
import { Avatar } from "@/ui/Avatar";
import { useTextRoom } from "@/ui/displayPreferences";
import { useCounted } from "@/ui/formatLocale";
import { useWidth } from "@/ui/hooks";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { useGlide } from "@/ui/useGlide";
import { useTheme } from "@/ui/useTheme";

import { groupByPlace, type PlaceGroup, type TrackReader } from "../members";
import { isFinished, useFormatPercent } from "./placeTexts";

const PIN_HEIGHT = 26;
const BAR_HEIGHT = 44;
/** The book's first and last page lie this far inside the bar's round ends. */
const END_INSET = 22;
/** Readers closer together than this stand in one group: it takes the room of two faces. */
const GROUP_WIDTH = 44;
const FACE = 30;
const FACE_STEP = 12;
const LABEL_WIDTH = 56;
const LOCK_WIDTH = 128;

interface ReadingPlacesTrackProps {
  others: readonly TrackReader[];
  myPercent: number;
  /** Where the next message can be read that was written further ahead. */
  nextUnlockPercent?: number;
}

/**
 * The book as one stretch of water, with everybody at their place. Screen readers have the list of
 * readers instead, which says the same.
 */
export function ReadingPlacesTrack(props: ReadingPlacesTrackProps) {
  const { others, myPercent, nextUnlockPercent } = props;
  const palette = useTheme();
  const textRoom = useTextRoom();
  const [width, onLayout] = useWidth();
  const usableWidth = Math.max(0, width - 2 * END_INSET);
  const xOf = (percent: number) =>
    END_INSET + (usableWidth * Math.min(100, Math.max(0, percent))) / 100;
  const threshold = ((GROUP_WIDTH * textRoom) / usableWidth) * 100;
  const groups = usableWidth > 0 ? groupByPlace(others, threshold) : [];
  const myX = xOf(myPercent);
  const lockWidth = LOCK_WIDTH * textRoom;

  return (
    <View aria-hidden onLayout={onLayout} style={styles.track}>
      <View style={{ height: PIN_HEIGHT * textRoom + Spacing.two }}>
        {width > 0 && <MyPin percent={myPercent} x={myX} trackWidth={width} />}
      </View>
      <View>
        <View style={[styles.bar, { backgroundColor: palette.backgroundElement }]}>
          <Ripples width={width} color={palette.backgroundSelected} />
          {width > 0 && myPercent > 0 && (
            <Glide x={myX - width}>
              <View style={[styles.read, { width, backgroundColor: palette.accentSurface }]}>
                <Ripples width={width} color={palette.accent} opacity={0.3} />
                <View style={[styles.myLine, { backgroundColor: palette.accent }]} />
              </View>
            </Glide>
          )}
        </View>
        {/* Side by side, so that whoever reads on glides from one group to the next. */}
        {groups.flatMap(({ from, readers }) =>
          readers.map((reader, index) => (
            <Face
              key={reader.userId}
              reader={reader}
              x={xOf(from)}
              index={index}
              of={readers.length}
            />
          )),
        )}
        {groups.map(
          ({ from, readers }) =>
            readers.length > 1 && (
              <GroupCount key={readers[0]?.userId} count={readers.length} x={xOf(from)} />
            ),
        )}
      </View>
      <View style={{ height: 22 * textRoom }}>
        {groups.map((group) => (
          <GroupLabel key={group.readers[0]?.userId} group={group} x={xOf(group.from)} />
        ))}
      </View>
      {width > 0 && nextUnlockPercent !== undefined && (
        <View style={{ height: 20 * textRoom }}>
          <Glide x={holdInside(xOf(nextUnlockPercent), lockWidth, width)}>
            <NextMessage width={lockWidth} />
          </Glide>
        </View>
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
  const textRoom = useTextRoom();
  const [width, onLayout] = useWidth();
  const height = PIN_HEIGHT * textRoom;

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

interface RipplesProps {
  width: number;
  color: ColorValue;
  opacity?: number;
}

const RIPPLE_WIDTH = 56;

function Ripples({ width, color, opacity }: RipplesProps) {
  const ripples = "q14 -6 28 0t28 0".repeat(Math.ceil(width / RIPPLE_WIDTH) + 1);
  return (
    <Svg width={width} height={BAR_HEIGHT} opacity={opacity} style={StyleSheet.absoluteFill}>
      <Path
        d={`M0 11${ripples}M-28 22${ripples}M0 33${ripples}`}
        stroke={color}
        strokeWidth={1.5}
        fill="none"
      />
    </Svg>
  );
}

interface FaceProps {
  reader: TrackReader;
  /** Where the group stands. */
  x: number;
  /** In the group. Two are seen, with the others behind them. */
  index: number;
  of: number;
}

function Face({ reader: { name, avatarUrl }, x, index, of: count }: FaceProps) {
  const { background } = useTheme();
  const left = x - facesWidth(count) / 2 + (index > 0 ? FACE_STEP : 0);
  return (
    <Glide x={left} style={[styles.face, { zIndex: count - index, backgroundColor: background }]}>
      <Avatar url={avatarUrl} name={name} size={FACE - 4} />
    </Glide>
  );
}

const facesWidth = (count: number) => (count > 1 ? FACE + FACE_STEP : FACE);

function GroupCount({ count, x }: { count: number; x: number }) {
  const { background, text } = useTheme();
  return (
    <Glide
      x={x + facesWidth(count) / 2 - 12}
      style={[styles.count, { zIndex: count + 1, borderColor: background, backgroundColor: text }]}
    >
      <ThemedText themeColor="background" style={styles.countText}>
        {count}
      </ThemedText>
    </Glide>
  );
}

function GroupLabel({ group, x }: { group: PlaceGroup; x: number }) {
  const describeGroup = useGroupText();
  const width = LABEL_WIDTH * useTextRoom();
  return (
    <Glide x={x - width / 2} style={[styles.label, { width }]}>
      <ThemedText
        numberOfLines={1}
        themeColor={isFinished(group.from) ? "success" : "textSecondary"}
        style={styles.labelText}
      >
        {describeGroup(group)}
      </ThemedText>
    </Glide>
  );
}

function useGroupText(): (group: PlaceGroup) => string {
  const { t } = useTranslation();
  const formatPercent = useFormatPercent();
  const counted = useCounted();
  return ({ from, to }) => {
    if (isFinished(from)) return t("sharedReads.members.finished");
    if (Math.floor(from) === Math.floor(to)) return formatPercent(to);
    // One sign for both: "10–12%".
    const first = counted(Math.floor(from)).formatted;
    return t("sharedReads.track.range", { from: first, to: formatPercent(to) });
  };
}

function NextMessage({ width }: { width: number }) {
  const { t } = useTranslation();
  const { textSecondary } = useTheme();
  return (
    <View style={[styles.next, { width }]}>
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
  const translateX = useGlide(x, 700);
  return (
    <Animated.View style={[styles.glide, style, { transform: [{ translateX }] }]}>
      {children}
    </Animated.View>
  );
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
  face: { top: (BAR_HEIGHT - FACE) / 2, padding: 2, borderRadius: FACE / 2 },
  count: {
    top: 1,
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
    paddingTop: Spacing.half,
    flexDirection: "row",
    justifyContent: "center",
    alignItems: "center",
    gap: Spacing.one,
  },
});
