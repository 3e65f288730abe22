/*
 * Loads a book's sections and their discussion questions, and lets staff add, edit and delete
 * questions under each section. The editor owns the loaded data and the state of what is open; the
 * section, field and menu components below it report back through callbacks. A single id says
 * which text field is open, so opening one closes another. After a change has been stored, the
 * list is patched at once and then read again. When adding fails, the schedule is read again too,
 * and the section stays in view if it has been removed meanwhile, so that the typed text isn't
 * lost from sight.
 */
import Ellipsis from "lucide-react-native/icons/ellipsis";
import Pencil from "lucide-react-native/icons/pencil";
import Plus from "lucide-react-native/icons/plus";
import Trash2 from "lucide-react-native/icons/trash-2";
import { useState } from "react";
import { Pressable, StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { ActionMenu, type MenuAction } from "@/ui/ActionMenu";
import { Button } from "@/ui/Button";
import { ButtonRow } from "@/ui/ButtonRow";
import { ConfirmMenu } from "@/ui/ConfirmMenu";
import { EmptyNote } from "@/ui/EmptyNote";
import { ErrorText } from "@/ui/ErrorText";
import { useAction, useLoad } from "@/ui/hooks";
import { IconButton } from "@/ui/IconButton";
import { LoadingOrError } from "@/ui/LoadingOrError";
import { TextField } from "@/ui/TextField";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { useForm } from "@/ui/useForm";
import { useTheme } from "@/ui/useTheme";

import {
  addDiscussionQuestion,
  deleteDiscussionQuestion,
  type DiscussionQuestion,
  editDiscussionQuestion,
  getDiscussionQuestions,
  isValidQuestionBody,
  QUESTION_MAX_LENGTH,
  QUESTIONS_PER_SECTION,
} from "./questions";
import { getClubBookSchedule } from "./schedules";
import { formatSectionLabel, type ScheduleSection } from "./sections";

interface DiscussionQuestionsEditorProps {
  clubBookId: string;
  userId: string;
  /** Questions need sections, and these a schedule. */
  onOpenSchedule: () => void;
}

/**
 * The two reads can't run side by side, because the questions are asked for by section id. A book
 * without a schedule gives no sections and so an empty list of ids.
 */
async function readQuestions(clubBookId: string) {
  const sections = (await getClubBookSchedule(clubBookId))?.sections ?? [];
  return { sections, questions: await getDiscussionQuestions(sections.map(({ id }) => id)) };
}

/** Where a club's staff write what the club talks about, section by section. */
export function DiscussionQuestionsEditor({
  clubBookId,
  userId,
  onOpenSchedule,
}: DiscussionQuestionsEditorProps) {
  const { t } = useTranslation();
  const { accentSurface } = useTheme();
  const { data, error, reload, update } = useLoad(() => readQuestions(clubBookId), [clubBookId], {
    fallback: t("readingSchedule.questions.loadFailed"),
  });
  /** The section to which something is added, or the question that is changed. */
  const [openFieldId, setOpenFieldId] = useState<string | null>(null);
  /** Where a question was refused: what is typed stays in view when the section has gone. */
  const [refusedBy, setRefusedBy] = useState<ScheduleSection | null>(null);
  const [chosen, setChosen] = useState<{
    question: DiscussionQuestion;
    isDeleting: boolean;
  } | null>(null);

  /** A change shows at once, also when the questions can't be read again. */
  function showQuestions(change: (questions: DiscussionQuestion[]) => DiscussionQuestion[]): void {
    update((last) => ({ ...last, questions: change(last.questions) }));
    void reload();
  }

  // The question leaves the list after the delete has gone through. When that throws, the list
  // stays as it was.
  const remove = useAction(async (id: string) => {
    await deleteDiscussionQuestion(id);
    showQuestions((last) => last.filter((question) => question.id !== id));
  });

  // An error fills the whole view while there is nothing to show. Once there is data, it appears
  // above the sections instead, with the same way to retry.
  if (!data) return <LoadingOrError error={error} onRetry={() => void reload()} />;
  const { questions } = data;
  // True while the add field of a refused section is open and the latest schedule no longer has
  // that section. Closing the field or opening another makes it false, and the section disappears.
  const isGone =
    refusedBy?.id === openFieldId && !data.sections.some(({ id }) => id === openFieldId);
  // The gone section returns to its old place: with sections through 25, 75 and 100 percent left,
  // one through 50 stands second. The spread makes a new array, so sorting leaves the loaded data
  // untouched.
  const sections =
    refusedBy && isGone
      ? [...data.sections, refusedBy].sort((a, b) => a.throughPercent - b.throughPercent)
      : data.sections;
  // Tests the list with the refused section in it. If the whole schedule was taken away while
  // somebody was typing, their field stays instead of giving way to this note.
  if (sections.length === 0) {
    return (
      <>
        <EmptyNote>{t("readingSchedule.questions.needsSchedule")}</EmptyNote>
        <Button
          label={t("readingSchedule.questions.setSchedule")}
          variant="secondary"
          onPress={onOpenSchedule}
        />
      </>
    );
  }

  return (
    <View style={styles.editor}>
      <ThemedText type="small" style={[styles.note, { backgroundColor: accentSurface }]}>
        {t("readingSchedule.questions.spoilerNote")}
      </ThemedText>
      {error && <LoadingOrError error={error} onRetry={() => void reload()} />}
      {sections.map((section) => (
        <SectionQuestions
          key={section.id}
          section={section}
          questions={questions.filter(({ sectionId }) => sectionId === section.id)}
          userId={userId}
          openFieldId={openFieldId}
          onOpenField={setOpenFieldId}
          onOptions={(question) => setChosen({ question, isDeleting: false })}
          onSaved={(saved) =>
            showQuestions((last) => [
              ...new Map([...last, saved].map((one) => [one.id, one])).values(),
            ])
          }
          onRefused={() => {
            // Kept before the reload, since the new schedule may no longer hold this section.
            setRefusedBy(section);
            void reload();
          }}
        />
      ))}
      {chosen && !chosen.isDeleting && (
        <QuestionMenu
          question={chosen.question}
          isMine={chosen.question.authorId === userId}
          onEdit={() => {
            // A question's id goes into the same state as a section's, so an add field that was
            // open closes here.
            setOpenFieldId(chosen.question.id);
            setChosen(null);
          }}
          onDelete={() => setChosen({ ...chosen, isDeleting: true })}
          onClose={() => setChosen(null)}
        />
      )}
      <ConfirmMenu
        visible={chosen?.isDeleting === true}
        title={t("readingSchedule.questions.deleteConfirm")}
        confirmLabel={t("readingSchedule.questions.delete")}
        isBusy={remove.isBusy}
        error={remove.error}
        onConfirm={async () => {
          // The menu stays open after a failure, so that its error can be read and the delete
          // tried again.
          if (chosen && (await remove.run(chosen.question.id))) setChosen(null);
        }}
        onClose={() => {
          // Otherwise the failure would still show when the next question is about to be deleted.
          remove.clearError();
          setChosen(null);
        }}
      />
    </View>
  );
}

interface SectionQuestionsProps {
  section: ScheduleSection;
  /**
   * Already narrowed to this section; their number decides whether another may be added.
   */
  questions: readonly DiscussionQuestion[];
  userId: string;
  /**
   * Compared with the section's id, which opens the add field, and with each question's id, which
   * turns that question into a field.
   */
  openFieldId: string | null;
  onOpenField: (id: string | null) => void;
  onOptions: (question: DiscussionQuestion) => void;
  /**
   * Takes new and changed questions alike. The editor merges by id in a Map, so a changed question
   * keeps its place and a new one goes to the end.
   */
  onSaved: (question: DiscussionQuestion) => void;
  /** Somebody else may have changed the schedule. */
  onRefused: () => void;
}

/**
 * Shows one section's questions with their count, and swaps a question for a field while it is
 * being edited. The add button goes away once the section is full, but a field that is already
 * open is checked first and stays.
 */
function SectionQuestions(props: SectionQuestionsProps) {
  const { section, questions, userId, openFieldId, onOpenField, onSaved } = props;
  const { t } = useTranslation();
  const { border, textSecondary } = useTheme();
  const name = formatSectionLabel(section, t);
  const close = () => onOpenField(null);

  return (
    <View style={styles.section}>
      <View style={styles.heading}>
        <ThemedText type="smallBold" role="heading" aria-level={3} style={styles.wide}>
          {name}
        </ThemedText>
        <ThemedText type="small" themeColor="textSecondary">
          {t("readingSchedule.questions.countOfMax", {
            count: questions.length,
            max: QUESTIONS_PER_SECTION,
          })}
        </ThemedText>
      </View>
      {questions.map((question) =>
        question.id === openFieldId ? (
          <QuestionField
            key={question.id}
            id={question.id}
            label={t("readingSchedule.questions.editing")}
            initial={question.body}
            submitLabel={t("readingSchedule.questions.save")}
            onSubmit={async (body) => {
              // The list changes after the edit is stored. A failure goes straight to the form
              // and, unlike one while adding, doesn't call onRefused.
              await editDiscussionQuestion(question.id, body);
              onSaved({ ...question, body });
            }}
            onClose={close}
          />
        ) : (
          <View key={question.id} style={styles.question}>
            <ThemedText style={styles.wide}>{question.body}</ThemedText>
            <IconButton
              icon={Ellipsis}
              label={t("readingSchedule.questions.optionsLabel")}
              onPress={() => props.onOptions(question)}
              isPlain
            />
          </View>
        ),
      )}
      {openFieldId === section.id ? (
        <QuestionField
          id={section.id}
          label={t("readingSchedule.questions.fieldLabel", { section: name })}
          initial=""
          listed={questions}
          submitLabel={t("readingSchedule.questions.addSubmit")}
          onSubmit={async (body, id) => {
            // Any failure to add has the schedule read again. It is thrown on, so that nothing
            // below runs and the form learns that sending failed.
            await addDiscussionQuestion(id, section.id, body).catch((failure: unknown) => {
              props.onRefused();
              throw failure;
            });
            // The device's clock stands in until the reload brings the stored question.
            const createdAt = new Date().toISOString();
            onSaved({ id, sectionId: section.id, body, authorId: userId, createdAt });
          }}
          onClose={close}
        />
      ) : (
        questions.length < QUESTIONS_PER_SECTION && (
          <Pressable
            role="button"
            onPress={() => onOpenField(section.id)}
            style={({ pressed }) => [styles.add, { borderColor: border }, pressed && styles.dimmed]}
          >
            <Plus size={16} color={textSecondary} />
            <ThemedText type="small" style={styles.wide}>
              {t("readingSchedule.questions.add", { section: name })}
            </ThemedText>
          </Pressable>
        )
      )}
    </View>
  );
}

interface QuestionFieldProps {
  /** What is typed is kept under it, also while another field is open. */
  id: string;
  /**
   * Also the placeholder, as the label itself is hidden.
   */
  label: string;
  initial: string;
  /**
   * Passed when adding, left out when editing.
   */
  listed?: readonly DiscussionQuestion[];
  submitLabel: string;
  /** Gets the id that a new question takes, too. */
  onSubmit: (body: string, newId: string) => Promise<void>;
  onClose: () => void;
}

/**
 * One text field for both adding and editing; the caller's onSubmit makes the difference. The
 * draft lives in useForm under a key made from the id, so each section and each question has a
 * draft of its own.
 */
function QuestionField({ label, onSubmit, onClose, ...props }: QuestionFieldProps) {
  const { t } = useTranslation();
  const form = useForm({
    key: `question ${props.id}`,
    initial: { text: props.initial },
    listed: props.listed,
    // Spaces around the text are cut off here, on sending, and not while somebody types. An edit
    // ignores the second argument, because its question already has an id.
    send: ({ id, values }) => onSubmit(values.text.trim(), id),
    onSent: onClose,
  });
  const { text } = form.values;
  return (
    <View style={styles.field}>
      <TextField
        label={label}
        hideLabel
        placeholder={label}
        {...form.field("text")}
        maxLength={QUESTION_MAX_LENGTH}
        helperText={t("readingSchedule.questions.charactersLeft", {
          count: QUESTION_MAX_LENGTH - text.length,
        })}
        isHelperQuiet
        multiline
        autoFocus
      />
      <ErrorText message={form.error} />
      <ButtonRow>
        <Button
          label={t("common.cancel")}
          variant="secondary"
          size="small"
          disabled={form.isBusy}
          onPress={() => {
            // Closing alone would leave the typed text under its key, and it would be back when
            // the field opens again.
            form.clear();
            onClose();
          }}
        />
        <Button
          label={props.submitLabel}
          size="small"
          loading={form.isBusy}
          disabled={!isValidQuestionBody(text)}
          onPress={form.submit}
        />
      </ButtonRow>
    </View>
  );
}

interface QuestionMenuProps {
  question: DiscussionQuestion;
  isMine: boolean;
  onEdit: () => void;
  onDelete: () => void;
  onClose: () => void;
}

/**
 * Deleting is offered for anybody's question, editing for the user's own.
 */
function QuestionMenu(props: QuestionMenuProps) {
  const { question, isMine, onEdit, onDelete, onClose } = props;
  const { t } = useTranslation();
  const actions: MenuAction[] = [
    {
      label: t("readingSchedule.questions.delete"),
      icon: Trash2,
      isDestructive: true,
      onPress: onDelete,
    },
  ];
  if (isMine) {
    // Put in front, so that the destructive action comes last.
    actions.unshift({
      label: t("readingSchedule.questions.edit"),
      icon: Pencil,
      onPress: onEdit,
    });
  }
  return (
    <ActionMenu
      visible
      title={t("readingSchedule.questions.optionsTitle")}
      header={
        <ThemedText type="small" themeColor="textSecondary" numberOfLines={2}>
          {question.body}
        </ThemedText>
      }
      actions={actions}
      onClose={onClose}
    />
  );
}

/**
 * Where a text shares a row with something else, wide lets it take the room that is left and wrap
 * instead of pushing its neighbour out.
 */
const styles = StyleSheet.create({
  editor: { gap: Spacing.four },
  note: { padding: Spacing.three, borderRadius: Spacing.two, overflow: "hidden" },
  section: { gap: Spacing.two },
  heading: { flexDirection: "row", alignItems: "center", gap: Spacing.two },
  wide: { flex: 1, minWidth: 0 },
  question: { minHeight: 48, flexDirection: "row", alignItems: "center", gap: Spacing.two },
  field: { gap: Spacing.two },
  add: {
    minHeight: 44,
    flexDirection: "row",
    alignItems: "center",
    gap: Spacing.two,
    paddingHorizontal: Spacing.three,
    paddingVertical: Spacing.two,
    borderWidth: 1,
    borderStyle: "dashed",
    borderRadius: Spacing.two,
  },
  dimmed: { opacity: 0.6 },
});
