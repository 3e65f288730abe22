import { useTranslation } from "react-i18next";

import type { ClubBook } from "@/clubs/clubs";

import { type ChoiceProps, MeetingChoice } from "./MeetingChoice";
import { formatSectionLabel, type ScheduleSection } from "./schedule/sections";

interface BookChoiceProps extends ChoiceProps<string | null> {
  books: ClubBook[];
}

/** The book that the meeting is about now, the club's current one, or none. */
export function BookChoice({ books, ...props }: BookChoiceProps) {
  const { t } = useTranslation();
  const offered = [
    ...books.filter(({ id }) => id === props.value),
    ...books.filter(({ id, status }) => id !== props.value && status === "current"),
  ];
  if (offered.length === 0) return null;

  const choices = offered.map(({ id, works }) => ({
    id,
    label: works?.title ?? t("clubs.unavailableBook"),
  }));
  return (
    <MeetingChoice
      {...props}
      label={t("clubs.meetings.fields.book")}
      choices={[...choices, { id: null, label: t("clubs.meetings.noBook") }]}
    />
  );
}

interface SectionChoiceProps extends ChoiceProps<string | null> {
  sections: ScheduleSection[];
}

/** What of the book is discussed, where the club reads it in sections. */
export function SectionChoice({ sections, ...props }: SectionChoiceProps) {
  const { t } = useTranslation();
  // A section that has gone from the schedule since can still be taken back.
  if (sections.length === 0 && !props.value) return null;

  const choices = sections.map((section) => ({
    id: section.id,
    label: formatSectionLabel(section, t),
  }));
  return (
    <MeetingChoice
      {...props}
      label={t("clubs.meetings.fields.section")}
      helperText={t("clubs.meetings.fields.sectionHelp")}
      choices={[...choices, { id: null, label: t("clubs.meetings.fields.noSection") }]}
    />
  );
}
