import { useTranslation } from "react-i18next";
import { StyleSheet, View } from "react-native";

import { unfinishQuestionKey } from "@/library/unfinish";
import { Button } from "@/ui/Button";
import { formatDay } from "@/ui/days";
import { ErrorText } from "@/ui/ErrorText";
import { useFormatLocale } from "@/ui/formatLocale";
import { InlinePrompt } from "@/ui/InlinePrompt";
import { PoliteNote } from "@/ui/PoliteNote";
import { Spacing } from "@/ui/theme";

import { BookActions } from "./BookActions";
import { useBookPage } from "./bookPage";
import { OwnershipNotice } from "./copies/OwnershipNotice";
import { PageCard } from "./PageCard";
import { ReadingProgressCard } from "./progress/ReadingProgressCard";

/** Where the reader is with the book, what they can do next, and what just came of it. */
export function ReadingCard() {
  const { t } = useTranslation();
  const { data, wasRemoved, isInMyBooks } = useBookPage();
  return (
    <PageCard>
      {data.status === "reading" && <ReadingProgressCard />}
      <BookActions />
      <PoliteNote>
        {wasRemoved && !isInMyBooks ? t("book.removeFromMyBooks.done") : null}
      </PoliteNote>
      <UnfinishQuestion />
      <OwnershipNotice />
      <OutOfDateNote />
    </PageCard>
  );
}

function UnfinishQuestion() {
  const { t } = useTranslation();
  const locale = useFormatLocale();
  const { title, data, unfinish } = useBookPage();
  const { question } = unfinish;
  if (!question || data.status !== "finished") return null;

  const { finishedOn, finishedPrecision } = question;
  const date = finishedOn ? formatDay(finishedOn, locale, finishedPrecision) : "";
  return (
    <InlinePrompt
      message={t(unfinishQuestionKey(question), { title, date })}
      primaryLabel={t("book.unfinish.action")}
      onPrimary={() => void unfinish.run(true)}
      secondaryLabel={t("common.cancel")}
      onSecondary={unfinish.closeQuestion}
    />
  );
}

/** The page stands, but couldn't be read again. */
function OutOfDateNote() {
  const { t } = useTranslation();
  const { error, reload } = useBookPage();
  if (!error) return null;
  return (
    <View style={styles.note}>
      <View style={styles.text}>
        <ErrorText message={t("book.outOfDate")} />
      </View>
      <Button
        label={t("common.retry")}
        variant="ghost"
        size="small"
        onPress={() => void reload()}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  // The button's label, not its empty edge, ends with the card's content.
  note: { flexDirection: "row", alignItems: "center", marginRight: -Spacing.three },
  text: { flex: 1 },
});
