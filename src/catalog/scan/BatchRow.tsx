import X from "lucide-react-native/icons/x";
import { StyleSheet, View } from "react-native";

import { type TextKey, useTranslation } from "@/backend/i18n";
import { openPage } from "@/navigation/navigation";
import { BookCover } from "@/ui/BookCover";
import { Button } from "@/ui/Button";
import { IconButton } from "@/ui/IconButton";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";

import {
  type BatchDestination,
  type BatchItem,
  getEffectiveAction,
  hasFailed,
  isReady,
  needsAttention,
} from "./batch";
import type { BatchScan } from "./batchScan";

interface BatchRowProps {
  item: BatchItem;
  /** The missing-book service is being asked for it. */
  isCheckingFurther?: boolean;
  destination: BatchDestination;
  /** Always the same one, so that a change of one book redraws one row. */
  scan: BatchScan;
}

/** One scanned book: what it is, how it stands, and what can be done about it. */
export function BatchRow({ item, isCheckingFurther = false, destination, scan }: BatchRowProps) {
  const { t } = useTranslation();
  const { isbn, title, status } = item;
  const name = title ?? isbn;
  const statusText = getStatusText(item, isCheckingFurther, destination);
  const isSkipped = getEffectiveAction(item, destination) === "skip";

  const actions: [isOffered: boolean, label: TextKey, onPress: () => void][] = [
    [hasFailed(item), "common.retry", scan.lookUpAgain],
    [
      status === "notFound",
      "scan.addItYourself",
      () => {
        scan.expectTyped(isbn);
        openPage({ pathname: "/add-book", params: { isbn } });
      },
    ],
    [status === "pendingReview", "scan.addWithoutIsbn", () => openPage("/add-book")],
    [status === "found", "scan.notMine", () => scan.rejectMatch(isbn)],
    [isReady(item) && isSkipped, "library.batch.addAnyway", () => scan.setOverride(isbn, "add")],
    [
      isReady(item) && !isSkipped && item.existing !== null,
      "library.batch.skip",
      () => scan.setOverride(isbn, "skip"),
    ],
  ];
  const offered = actions.filter(([isOffered]) => isOffered);

  return (
    <View style={styles.row}>
      <BookCover url={item.coverUrl} title={name} width={44} />
      <View style={styles.details}>
        <ThemedText type="smallBold">{name}</ThemedText>
        {item.authors.length > 0 && <Detail>{item.authors.join(", ")}</Detail>}
        {title && <Detail>{t("library.batch.isbn", { isbn })}</Detail>}
        {item.isCoverFromAnotherEdition && <Detail>{t("scan.coverFromAnotherEdition")}</Detail>}
        {statusText && (
          <ThemedText type="small" themeColor={needsAttention(item) ? "danger" : "textSecondary"}>
            {t(statusText)}
          </ThemedText>
        )}
        {offered.length > 0 && (
          <View style={styles.actions}>
            {offered.map(([, label, onPress]) => (
              <Button
                key={label}
                label={t(label)}
                accessibilityLabel={`${t(label)}: ${name}`}
                variant="secondary"
                size="small"
                onPress={onPress}
              />
            ))}
          </View>
        )}
      </View>
      <IconButton
        icon={X}
        label={t("library.batch.remove", { title: name })}
        onPress={() => scan.remove(isbn)}
        isPlain
      />
    </View>
  );
}

function Detail({ children }: { children: string }) {
  return (
    <ThemedText type="small" themeColor="textSecondary">
      {children}
    </ThemedText>
  );
}

function getStatusText(
  item: BatchItem,
  isCheckingFurther: boolean,
  destination: BatchDestination,
): TextKey | null {
  if (item.status === "looking") {
    if (item.isOpenLibraryRejected) return "library.batch.lookingAfterRejection";
    return isCheckingFurther ? "library.batch.lookingFurther" : "library.batch.looking";
  }
  if (item.status === "notFound") return "library.batch.notFound";
  if (item.status === "pendingReview") return "scan.pendingReview";
  if (item.status === "error") return "library.batch.lookupFailed";
  if (item.status === "addFailed") return "library.batch.addFailed";
  if (item.existing === "owned") return "library.batch.alreadyOwned";
  if (item.existing === "saved" && destination === "saved") return "library.batch.alreadySaved";
  return getEffectiveAction(item, destination) === "skip" ? "library.batch.skipped" : null;
}

const styles = StyleSheet.create({
  row: { flexDirection: "row", alignItems: "flex-start", gap: Spacing.three },
  details: { flex: 1, gap: Spacing.half },
  actions: { flexDirection: "row", flexWrap: "wrap", gap: Spacing.two, marginTop: Spacing.one },
});
