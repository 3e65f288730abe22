import Svg, { G, Path, Rect } from "react-native-svg";

import { useTheme } from "@/ui/useTheme";

/** Where books will stand: how far from the left, how wide and how high. */
const OUTLINES = [
  [20, 24, 78],
  [47, 17, 66],
  [67, 28, 84],
  [174, 18, 72],
  [195, 26, 82],
] as const;
const BOARD_TOP = 118;

/** A shelf that waits for its first books, with a quill to note them down. */
export function EmptyShelf() {
  const { accent, backgroundElement, backgroundSelected, textSecondary } = useTheme();
  const outline = { rx: 2, stroke: textSecondary, strokeOpacity: 0.5, strokeDasharray: "4 4" };

  return (
    <Svg viewBox="0 0 264 126" width={264} height={126} aria-hidden>
      <Path d="M0 8 q0 -8 8 -8 h248 q8 0 8 8 v110 h-264 z" fill={backgroundElement} />
      <G fill="none" strokeWidth={1.5}>
        {OUTLINES.map(([left, width, height]) => (
          <Rect
            key={left}
            x={left}
            y={BOARD_TOP - height}
            width={width}
            height={height}
            {...outline}
          />
        ))}
        {/* The last book of a shelf leans on the others. */}
        <G transform={`translate(235 ${BOARD_TOP}) rotate(-9)`}>
          <Rect y={-74} width={18} height={74} {...outline} />
        </G>
      </G>
      <G transform="translate(134 100) rotate(16)">
        <Path
          d="M0 2 C-6 -6 -11 -16 -11 -27 L-6 -30 L-11 -33 C-11 -50 -3 -66 8 -80 C18 -66 21 -48 17 -31 L12 -27 L15 -24 C12 -14 7 -5 0 2 Z"
          fill={accent}
          stroke={accent}
          strokeWidth={2}
          strokeLinejoin="round"
        />
        <Path d="M1 2 L7 -58" stroke={backgroundElement} strokeWidth={2} strokeLinecap="round" />
      </G>
      <Path
        d={`M119 ${BOARD_TOP} v-13 q0 -6 6 -6 h3 v-5 h13 v5 h3 q6 0 6 6 v13 z`}
        fill={textSecondary}
      />
      <Path d={`M0 ${BOARD_TOP} h264 v4 q0 4 -4 4 h-256 q-4 0 -4 -4 z`} fill={backgroundSelected} />
    </Svg>
  );
}
