/*
 * Shows at most one of two bottom sheets, depending on which book id is set in the shared view:
 * the reading schedule or the discussion questions. Closing a sheet sets its id back to null
 * through `show`.
 */
import { useTranslation } from "@/backend/i18n";
import { DiscussionQuestionsEditor } from "@/meetings/schedule/DiscussionQuestionsEditor";
import { ReadingScheduleEditor } from "@/meetings/schedule/ReadingScheduleEditor";
import { BottomSheet } from "@/ui/BottomSheet";

import type { ClubPartProps } from "../clubView";

/** Where staff plan how the club reads a book, and what it talks about. */
export function ReadingPlanSheets({ club, view, show }: ClubPartProps) {
  const { t } = useTranslation();
  const { scheduleBookId, questionsBookId } = view;

  // The schedule wins if both ids are set. The questions sheet moves on to it by clearing its own
  // id and setting this one in a single `show` call.
  if (scheduleBookId) {
    return (
      <BottomSheet
        visible
        title={t("readingSchedule.editor.title")}
        onClose={() => show({ scheduleBookId: null })}
      >
        <ReadingScheduleEditor clubBookId={scheduleBookId} onSaved={() => void club.refresh()} />
      </BottomSheet>
    );
  }
  // Without a signed-in user's id there is no questions sheet, since the editor needs one.
  return (
    questionsBookId &&
    club.userId && (
      <BottomSheet
        visible
        title={t("readingSchedule.questions.open")}
        onClose={() => show({ questionsBookId: null })}
      >
        <DiscussionQuestionsEditor
          clubBookId={questionsBookId}
          userId={club.userId}
          onOpenSchedule={() => show({ questionsBookId: null, scheduleBookId: questionsBookId })}
        />
      </BottomSheet>
    )
  );
}
