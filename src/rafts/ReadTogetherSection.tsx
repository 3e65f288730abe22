import BookUser from "lucide-react-native/icons/book-user";
import type { ReactNode } from "react";
import { StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { openPage } from "@/navigation/navigation";
import { Button } from "@/ui/Button";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";

import { isReading } from "./bookReads";
import type { SharedReadSummary } from "./records";
import { SharedReadRow } from "./SharedReadRow";

interface ReadTogetherSectionProps {
  workId: string;
  /** Of this book. */
  reads: readonly SharedReadSummary[];
  /** Whether others could open the book. */
  canStart: boolean;
  /** Who of the reader's friends reads it. */
  friends: ReactNode;
}

/** With whom a book is read, and the way to read it with more. */
export function ReadTogetherSection({
  workId,
  reads,
  canStart,
  friends,
}: ReadTogetherSectionProps) {
  const { t } = useTranslation();
  return (
    <View style={styles.section}>
      {friends}
      {reads.length > 0 && (
        <View>
          {reads.map((read) => (
            <SharedReadRow key={read.id} read={read} showBook={false} />
          ))}
        </View>
      )}
      {reads.filter(isReading).length > 1 && (
        <ThemedText type="small" themeColor="textSecondary">
          {t("sharedReads.book.progressNote")}
        </ThemedText>
      )}
      {canStart && (
        <Button
          label={t("sharedReads.book.start")}
          icon={BookUser}
          variant="secondary"
          onPress={() => openPage({ pathname: "/read-together/new", params: { workId } })}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  section: { gap: Spacing.three },
});
