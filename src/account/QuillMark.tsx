import Svg, { G, Path } from "react-native-svg";

import { useTheme } from "@/ui/useTheme";

/** Our mark, as on the splash screen: a quill standing in a mere. */
export function QuillMark({ size }: { size: number }) {
  const { accent, background } = useTheme();
  const line = { stroke: accent, strokeLinecap: "round", fill: "none" } as const;

  return (
    <Svg width={size} height={size} viewBox="-340 -420 680 780" aria-hidden>
      <G transform="translate(36 -6) rotate(34)">
        <Path {...line} d="M0 60 L0 262" strokeWidth={22} />
        <Path
          d="M6 -372 C104 -306 132 -176 104 -62 L66 -34 L92 -16 C80 32 58 74 28 112 L0 136 L-30 108 C-62 66 -84 22 -92 -26 L-60 -58 L-98 -76 C-112 -190 -82 -304 6 -372 Z"
          fill={accent}
          stroke={accent}
          strokeWidth={14}
          strokeLinejoin="round"
        />
        <Path {...line} d="M2 -262 L0 132" stroke={background} strokeWidth={16} />
      </G>
      <Path {...line} d="M-272 252 Q-204 206 -136 252 T0 252 T136 252 T272 252" strokeWidth={30} />
      <Path {...line} d="M-136 326 Q-91 296 -45 326 T45 326 T136 326" strokeWidth={26} />
    </Svg>
  );
}
