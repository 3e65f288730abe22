/*
 * Lays out the card that corrections, covers and updates share: title, the caller's own lines, the
 * reviewer's reason, the date, and a row of buttons that starts with the way to the book. Parts
 * that are missing take no line.
 */
import type { ReactNode } from "react";

import { useTranslation } from "@/backend/i18n";
import { openBookPage } from "@/navigation/navigation";
import { Button } from "@/ui/Button";
import { ButtonRow } from "@/ui/ButtonRow";
import { Card } from "@/ui/Card";
import { formatDate } from "@/ui/days";
import { useFormatLocale } from "@/ui/formatLocale";
import { ThemedText } from "@/ui/ThemedText";

/**
 * The callers choose what the optional parts hold; the order on the card is fixed here.
 */
interface OutcomeCardProps {
  title: string;
  /**
   * Goes to `openBookPage`, so it has to be the work's id and not that of the submission or
   * update.
   */
  workId: string;
  /** The reviewer's. */
  reason: string | null;
  /**
   * A date as text. Left out, as for covers, the card has no date line.
   */
  createdAt?: string;
  /**
   * Shown between the title and the reason.
   */
  children?: ReactNode;
  /** Behind the way to the book. */
  action?: ReactNode;
}

/** Something that a reader has sent to the catalog, or what was decided about it. */
export function OutcomeCard(props: OutcomeCardProps) {
  const { t } = useTranslation();
  const locale = useFormatLocale();
  return (
    <Card>
      <ThemedText type="smallBold">{props.title}</ThemedText>
      {props.children}
      {props.reason && <ThemedText type="small">{props.reason}</ThemedText>}
      {props.createdAt && (
        <ThemedText type="small" themeColor="textSecondary">
          {formatDate(props.createdAt, locale)}
        </ThemedText>
      )}
      <ButtonRow>
        <Button
          label={t("book.covers.openBook")}
          variant="secondary"
          size="small"
          onPress={() => openBookPage(props.workId)}
        />
        {props.action}
      </ButtonRow>
    </Card>
  );
}
