export interface ThemePalette {
  text: string;
  background: string;
  backgroundElement: string;
  backgroundSelected: string;
  textSecondary: string;
  danger: string;
  success: string;
  accent: string;
  accentSurface: string;
  border: string;
  overlay: string;
}

export type ThemeColorName = keyof ThemePalette;

export const Colors: Record<"light" | "dark", ThemePalette> = {
  light: {
    text: "#13252B",
    background: "#F6F0E4",
    backgroundElement: "#ECE3D2",
    backgroundSelected: "#DFD3BC",
    textSecondary: "#4F5D62",
    danger: "#B3261E",
    success: "#2E6B45",
    accent: "#80530F",
    accentSurface: "#F1E2C4",
    border: "#DCCFB8",
    overlay: "rgba(15, 28, 33, 0.45)",
  },
  dark: {
    text: "#F2EADB",
    background: "#0F1C21",
    backgroundElement: "#172A31",
    backgroundSelected: "#2A434C",
    textSecondary: "#A7B5B2",
    danger: "#EF8A7C",
    success: "#7CCB94",
    accent: "#E9B45C",
    accentSurface: "#3A3122",
    border: "#2A434C",
    overlay: "rgba(5, 12, 15, 0.7)",
  },
};

/** `border` as a veil: on a page it looks the same, and it stays as clear on every other surface. */
export const Outlines = {
  light: "rgba(142, 108, 52, 0.25)",
  dark: "rgba(123, 184, 205, 0.25)",
} as const;

/** Every padding, gap and corner radius. */
export const Spacing = {
  half: 2,
  one: 4,
  two: 8,
  three: 16,
  four: 24,
  five: 32,
  six: 64,
} as const;

/** For what is pressed: wider than its text, so that a pointer's shade or a focus ring doesn't touch that. */
export const PressRoom = {
  marginHorizontal: -Spacing.two,
  paddingHorizontal: Spacing.two,
  borderRadius: Spacing.two,
} as const;
export const PressRoomAround = {
  margin: -Spacing.two,
  padding: Spacing.two,
  borderRadius: Spacing.two,
} as const;

export const Fonts = {
  sans: "normal",
  serif: "serif",
  rounded: "normal",
  mono: "monospace",
} as const;

/** Texts and controls over the camera's picture, in both palettes. */
export const CameraOverlay = { text: "#FFFFFF", background: "rgba(0, 0, 0, 0.55)" } as const;

/** The widest that a page's column may be. */
export const MaxContentWidth = 800;

/** The same for a page of fields and buttons, which grow as wide as their column. */
export const FormWidth = 560;
