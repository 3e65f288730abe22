/*
 * Loads a book's reading schedule and lets those who may edit it split the book evenly, adjust
 * single sections, save, or clear everything. The outer component loads and saves; the inner form
 * turns stored sections into editable rows and back into drafts for sending. Each save carries the
 * sections that the changes were begun on. A saved or reloaded schedule flows down again, and the
 * form takes it over once nothing is typed and nothing is being sent. Saving without rows doesn't
 * send at once but asks first whether to clear the schedule.
 */
import Plus from "lucide-react-native/icons/plus";
import { useRef, useState } from "react";
import { StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { Button } from "@/ui/Button";
import { ConfirmMenu } from "@/ui/ConfirmMenu";
import { EmptyNote } from "@/ui/EmptyNote";
import { ErrorText } from "@/ui/ErrorText";
import { useFormatLocale } from "@/ui/formatLocale";
import { useAction, useLoad } from "@/ui/hooks";
import { LoadingOrError } from "@/ui/LoadingOrError";
import { useToday } from "@/ui/now";
import { PoliteNote } from "@/ui/PoliteNote";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { useForm } from "@/ui/useForm";

import { formatShortDay } from "./places";
import { ScheduleRowCard } from "./ScheduleRowCard";
import {
  addRow,
  draftsFromRows,
  rowsFromSections,
  type ScheduleRow,
  splitEvenly,
} from "./scheduleRows";
import {
  type ClubBookSchedule,
  getClubBookSchedule,
  isSameSchedule,
  saveClubBookSchedule,
  type SectionDraft,
} from "./schedules";
import { SCHEDULE_MAX_SECTIONS, type ScheduleSection, validateSchedule } from "./sections";
import { SectionNameMenu } from "./SectionNameMenu";
import { SplitCard } from "./SplitCard";

interface ReadingScheduleEditorProps {
  clubBookId: string;
  /** Also after the schedule was taken away. */
  onSaved: () => void;
}

/** Where a club's staff cut a book into sections and say by when each is read. */
export function ReadingScheduleEditor({ clubBookId, onSaved }: ReadingScheduleEditorProps) {
  const { t } = useTranslation();
  const {
    data: schedule,
    error,
    reload,
    update,
  } = useLoad(() => getClubBookSchedule(clubBookId), [clubBookId]);
  /** What was sent since the last answer that it was saved. */
  const tries = useRef<SectionDraft[][]>([]);
  // Sends the drafts together with the sections they were based on. If an earlier try ended in an
  // error, it first checks whether that try was stored after all.
  async function save(drafts: SectionDraft[], seen: ScheduleSection[]): Promise<void> {
    try {
      // Only answers may have been lost: what is there now is then the reader's own.
      const newest = tries.current.length > 0 && (await getClubBookSchedule(clubBookId))?.sections;
      // Say the first try was stored but its answer got lost. The newest sections then match that
      // try, and the next one is based on them instead of on the outdated seen. An empty list
      // counts as well, so a lost answer to clearing is recognised. If nothing matches, seen is
      // sent and the other person's change isn't passed off as known.
      const isOwn = newest && tries.current.some((sent) => isSameSchedule(sent, newest));
      // Noted before sending, because afterwards a lost answer would leave no trace of it.
      tries.current.push(drafts);
      const sections = await saveClubBookSchedule(clubBookId, drafts, isOwn ? newest : seen);
      // From here on the form gets the stored sections, so older tries no longer matter.
      tries.current = [];
      update((last) => last && { ...last, sections });
    } catch (failure) {
      // Somebody else may have changed it.
      void reload();
      // Thrown on, so that the form or the clear menu shows the error and the typed rows are kept.
      throw failure;
    }
  }

  // Undefined means not loaded yet. This has to come before the next check, which would otherwise
  // tell staff during loading that they may not edit.
  if (schedule === undefined) return <LoadingOrError error={error} onRetry={() => void reload()} />;
  if (!schedule?.canEdit) return <ErrorText message={t("readingSchedule.errors.staffOnly")} />;
  return <ScheduleForm schedule={schedule} save={save} onSaved={onSaved} />;
}

interface ScheduleFormProps {
  schedule: ClubBookSchedule;
  save: (drafts: SectionDraft[], seen: ScheduleSection[]) => Promise<void>;
  onSaved: () => void;
}

function ScheduleForm({ schedule, save, onSaved }: ScheduleFormProps) {
  const { t } = useTranslation();
  const locale = useFormatLocale();
  const today = useToday();
  const { clubBookId, startsOn, pageCount } = schedule;
  /** The schedule that is being changed. A newer one shows as soon as nothing is typed. */
  const [savedSections, setSavedSections] = useState(schedule.sections);
  // Is never set back: the note is hidden while the form has changes instead.
  const [isSavedNow, setIsSavedNow] = useState(false);
  // The key of the row being named, not its index, so that it still fits when rows above it go.
  const [namingKey, setNamingKey] = useState<string | null>(null);
  const [isAskingToClear, setIsAskingToClear] = useState(false);
  function showSaved(): void {
    setIsSavedNow(true);
    onSaved();
  }
  // With no sections the count is 0, and || turns that into 4, which ?? would not. The finish day
  // falls back from the schedule's end to the last section's due day, then to null.
  const form = useForm({
    // Changes belong to the schedule they were begun on: they must not undo what another host saves later.
    key: `schedule ${clubBookId} ${JSON.stringify(savedSections)}`,
    initial: {
      rows: rowsFromSections(savedSections, pageCount),
      /** How many sections the book is split into. */
      count: savedSections.length || 4,
      finishDay: schedule.endsOn ?? savedSections.at(-1)?.dueOn ?? null,
    },
    send: ({ values }) => save(draftsFromRows(values.rows), savedSections),
    onSent() {
      // Clearing makes the form count as unchanged, which lets the saved sections in below.
      form.clear();
      showSaved();
    },
  });
  const { rows, count, finishDay } = form.values;
  // An empty list takes the schedule away. Typed changes are dropped after that has worked, so a
  // failure costs nothing.
  const clearing = useAction(async () => {
    await save([], savedSections);
    form.clear();
    showSaved();
  });
  const isBusy = form.isBusy || clearing.isBusy;
  // State is set while rendering, so React renders again before anything shows, and the comparison
  // ends it once both are the same array. While somebody types or a save runs, the old sections
  // stay: they are the base of the changes and part of the form's key.
  if (!isBusy && !form.isDirty && schedule.sections !== savedSections) {
    setSavedSections(schedule.sections);
  }

  // Checked on every render, in the shape that is sent. A fault blocks saving and, if it has an
  // index, marks that row.
  const fault = validateSchedule(draftsFromRows(rows));
  const { change } = form;
  // Finds the row by its key; the others stay the same objects.
  const changeRow = (row: ScheduleRow) =>
    change({ rows: rows.map((last) => (last.key === row.key ? row : last)) });

  // The day offered to a row comes from the nearest row above it that has one. With 1 March on the
  // first row and none on the second, the third is offered 1 March; with none above, it is the
  // finish day or else today.
  return (
    <View style={[styles.form, isBusy && styles.locked]}>
      <View>
        <ThemedText type="smallBold">{schedule.bookTitle}</ThemedText>
        {startsOn && finishDay && (
          <ThemedText type="small" themeColor="textSecondary">
            {t("readingSchedule.editor.dates", {
              from: formatShortDay(startsOn, locale),
              to: formatShortDay(finishDay, locale),
            })}
          </ThemedText>
        )}
      </View>

      <SplitCard
        count={count}
        startsOn={startsOn}
        finishDay={finishDay}
        hasSections={rows.length > 0}
        isBusy={isBusy}
        onChange={change}
        onSplit={() => {
          // Replaces all rows, also those edited by hand. Without a start day the split begins
          // today.
          const sections = splitEvenly(count, startsOn ?? today, finishDay);
          change({ rows: rowsFromSections(sections, pageCount) });
        }}
      />

      <View>
        <ThemedText type="smallBold" role="heading" aria-level={3}>
          {t("readingSchedule.editor.sections")}
        </ThemedText>
        <ThemedText type="small" themeColor="textSecondary">
          {pageCount
            ? t("readingSchedule.editor.pagesNote", { total: pageCount.toLocaleString(locale) })
            : t("readingSchedule.editor.percentNote")}
        </ThemedText>
      </View>
      {rows.length === 0 && <EmptyNote>{t("readingSchedule.editor.empty")}</EmptyNote>}
      {rows.map((row, index) => (
        <ScheduleRowCard
          key={row.key}
          row={row}
          number={index + 1}
          isLast={index === rows.length - 1}
          isBusy={isBusy}
          hasFault={fault?.index === index}
          pageCount={pageCount}
          nextDueDay={
            rows.slice(0, index).findLast(({ dueOn }) => dueOn)?.dueOn ?? finishDay ?? today
          }
          onChange={changeRow}
          onName={() => setNamingKey(row.key)}
          onRemove={() => change({ rows: rows.filter(({ key }) => key !== row.key) })}
        />
      ))}
      {rows.length < SCHEDULE_MAX_SECTIONS && (
        <Button
          label={t("readingSchedule.editor.add")}
          icon={Plus}
          variant="ghost"
          size="small"
          onPress={() => change({ rows: addRow(rows, pageCount) })}
        />
      )}

      {fault && (
        <ErrorText
          message={t(`readingSchedule.editor.problems.${fault.problem}`, {
            number: (fault.index ?? 0) + 1,
            count: SCHEDULE_MAX_SECTIONS,
          })}
        />
      )}
      <ErrorText message={form.error} />
      <PoliteNote>
        {isSavedNow && !form.isDirty ? t("readingSchedule.editor.saved") : null}
      </PoliteNote>
      <Button
        label={t("readingSchedule.editor.save")}
        loading={isBusy}
        disabled={fault !== null || (rows.length === 0 && savedSections.length === 0)}
        onPress={() => (rows.length > 0 ? form.submit() : setIsAskingToClear(true))}
      />
      {form.isDirty && (
        <Button
          label={t("readingSchedule.editor.discard")}
          variant="ghost"
          size="small"
          disabled={isBusy}
          onPress={form.clear}
        />
      )}
      <ThemedText type="small" themeColor="textSecondary">
        {t("readingSchedule.editor.note")}
      </ThemedText>
      {savedSections.length > 0 && (
        <Button
          label={t("readingSchedule.editor.clear")}
          variant="ghost"
          size="small"
          disabled={isBusy}
          onPress={() => setIsAskingToClear(true)}
        />
      )}

      {namingKey && (
        <SectionNameMenu
          rows={rows}
          rowKey={namingKey}
          pageCount={pageCount}
          onRename={changeRow}
          onClose={() => setNamingKey(null)}
        />
      )}
      {isAskingToClear && (
        <ConfirmMenu
          visible
          title={t("readingSchedule.editor.clearConfirm")}
          confirmLabel={t("readingSchedule.editor.clear")}
          isBusy={clearing.isBusy}
          error={clearing.error}
          onConfirm={async () => {
            // Stays open after a failure, to show why.
            if (await clearing.run()) setIsAskingToClear(false);
          }}
          onClose={() => setIsAskingToClear(false)}
        />
      )}
    </View>
  );
}

/**
 * While a save runs, locked keeps touches and clicks from the whole form, including buttons that
 * aren't disabled themselves, such as the one that adds a section.
 */
const styles = StyleSheet.create({
  form: { gap: Spacing.three },
  locked: { pointerEvents: "none" },
});
