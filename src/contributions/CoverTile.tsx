import { Pressable, StyleSheet } from "react-native";

import { BookCover } from "@/ui/BookCover";
import { LoadingIndicator } from "@/ui/LoadingIndicator";
import { Spacing } from "@/ui/theme";
import { useTheme } from "@/ui/useTheme";

interface CoverTileProps {
  url: string;
  /** Of the book, for a picture that can't be had. */
  title: string;
  label: string;
  width: number;
  isCurrent: boolean;
  onPress: () => void;
  isSaving?: boolean;
  disabled?: boolean;
}

/** One of several covers to choose from; the group around them is a "radiogroup". */
export function CoverTile({
  url,
  title,
  label,
  width,
  isCurrent,
  onPress,
  ...state
}: CoverTileProps) {
  const { isSaving = false, disabled = false } = state;
  const { accent } = useTheme();
  return (
    <Pressable
      role="radio"
      aria-label={label}
      aria-checked={isCurrent}
      aria-disabled={disabled}
      disabled={disabled}
      onPress={onPress}
      style={[styles.tile, { borderColor: isCurrent ? accent : "transparent" }]}
    >
      <BookCover url={url} title={title} width={width} />
      {isSaving && <LoadingIndicator style={StyleSheet.absoluteFill} />}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  tile: { padding: Spacing.one, borderWidth: 2, borderRadius: Spacing.two },
});
