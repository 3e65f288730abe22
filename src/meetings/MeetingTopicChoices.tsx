import { useTranslation } from "@/backend/i18n";
import type { ClubBook } from "@/clubs/clubs";
import { ChipChoice } from "@/ui/ChipChoice";

import { formatSectionLabel, type ScheduleSection } from "./schedule/sections";

interface TopicChoiceProps {
  value: string | null;
  onChange: (id: string | null) => void;
  disabled: boolean;
}

interface BookChoiceProps extends TopicChoiceProps {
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

  const nameBook = (id: string) =>
    offered.find((book) => book.id === id)?.works?.title ?? t("clubs.unavailableBook");
  return (
    <ChipChoice
      {...props}
      label={t("clubs.meetings.fields.book")}
      labelType="small"
      options={[...offered.map(({ id }) => id), null]}
      nameOf={(id) => (id ? nameBook(id) : t("clubs.meetings.noBook"))}
    />
  );
}

interface SectionChoiceProps extends TopicChoiceProps {
  sections: ScheduleSection[];
}

/** What of the book is discussed, where the club reads it in sections. */
export function SectionChoice({ sections, ...props }: SectionChoiceProps) {
  const { t } = useTranslation();
  // A section that has gone from the schedule since can still be taken back.
  if (sections.length === 0 && !props.value) return null;

  const nameSection = (id: string | null) => {
    const section = sections.find((one) => one.id === id);
    return section ? formatSectionLabel(section, t) : t("clubs.meetings.fields.noSection");
  };
  return (
    <ChipChoice
      {...props}
      label={t("clubs.meetings.fields.section")}
      labelType="small"
      helperText={t("clubs.meetings.fields.sectionHelp")}
      options={[...sections.map(({ id }) => id), null]}
      nameOf={nameSection}
    />
  );
}
