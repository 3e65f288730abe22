import Star from "lucide-react-native/icons/star";
import StarHalf from "lucide-react-native/icons/star-half";
import { Pressable, StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";

import { useFormatLocale } from "./formatLocale";
import { pressedState } from "./pressedState";
import { nextStars, type StarFill, starFills, type StarValue } from "./stars";
import { Spacing } from "./theme";
import { ThemedText } from "./ThemedText";
import { useTheme } from "./useTheme";

/** Writes "4" or "3.5", as the reader's region does. */
export function useFormatStars(): (stars: number) => string {
  const locale = useFormatLocale();
  return (stars) => stars.toLocaleString(locale, { maximumFractionDigits: 1 });
}

interface StarRatingDisplayProps {
  stars: number | null;
  size?: number;
  /** Writes the number behind the stars. */
  hasNumber?: boolean;
}

export function StarRatingDisplay({ stars, size = 16, hasNumber = false }: StarRatingDisplayProps) {
  const { t } = useTranslation();
  const formatStars = useFormatStars();
  const number = formatStars(stars ?? 0);

  return (
    <View
      accessible
      role="img"
      aria-label={t("book.rating.outOfFive", { stars: number })}
      style={styles.row}
    >
      {starFills(stars).map((fill, index) => (
        <StarIcon key={index} fill={fill} size={size} />
      ))}
      {hasNumber && (
        <ThemedText type="smallBold" aria-hidden style={styles.number}>
          {number}
        </ThemedText>
      )}
    </View>
  );
}

interface StarRatingInputProps {
  value: StarValue;
  onChange: (value: StarValue) => void;
  testIDPrefix: string;
}

export function StarRatingInput({ value, onChange, testIDPrefix }: StarRatingInputProps) {
  const { t } = useTranslation();
  const formatStars = useFormatStars();

  return (
    <View style={styles.input}>
      <View style={styles.row}>
        {starFills(value).map((fill, index) => {
          const star = index + 1;
          return (
            <Pressable
              key={star}
              role="button"
              aria-label={t("book.rating.rate", { count: star })}
              {...pressedState(fill !== "empty")}
              testID={`${testIDPrefix}-${star}`}
              onPress={() => onChange(nextStars(value, star))}
              style={({ pressed }) => [styles.star, pressed && styles.pressed]}
            >
              <StarIcon fill={fill} size={30} />
            </Pressable>
          );
        })}
      </View>
      <ThemedText type="small" themeColor="textSecondary" aria-live="polite">
        {value === null
          ? t("book.rating.none")
          : t("book.rating.outOfFive", { stars: formatStars(value) })}
      </ThemedText>
    </View>
  );
}

function StarIcon({ fill, size }: { fill: StarFill; size: number }) {
  const { accent, textSecondary } = useTheme();
  return (
    <View aria-hidden style={{ width: size, height: size }}>
      {fill === "full" ? (
        <Star size={size} color={accent} fill={accent} />
      ) : (
        <Star size={size} color={textSecondary} />
      )}
      {fill === "half" && (
        <View style={StyleSheet.absoluteFill}>
          <StarHalf size={size} color={accent} fill={accent} />
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: "row", alignItems: "center", gap: Spacing.half },
  // The number stands apart from the stars, which stand together.
  number: { marginLeft: Spacing.one },
  input: { gap: Spacing.one },
  star: { padding: 7, marginHorizontal: -Spacing.half },
  pressed: { opacity: 0.6 },
});
