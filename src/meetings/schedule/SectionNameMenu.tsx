import { useTranslation } from "@/backend/i18n";
import { ActionMenu } from "@/ui/ActionMenu";

import { draftsFromRows, rowPages, type ScheduleRow, withLabelKind } from "./scheduleRows";
import { formatSectionLabel, isValidSectionLabel, SECTION_LABEL_KINDS } from "./sections";

interface SectionNameMenuProps {
  rows: readonly ScheduleRow[];
  /** The section that gets a name. */
  rowKey: string;
  pageCount: number | null;
  onRename: (row: ScheduleRow) => void;
  onClose: () => void;
}

/** What a section can be called: a chapter, some pages, the prologue. */
export function SectionNameMenu({
  rows,
  rowKey,
  pageCount,
  onRename,
  onClose,
}: SectionNameMenuProps) {
  const { t } = useTranslation();
  const index = rows.findIndex(({ key }) => key === rowKey);
  const row = rows[index];
  if (!row) return null;

  return (
    <ActionMenu
      visible
      title={t("readingSchedule.editor.kindTitle", { number: index + 1 })}
      actions={SECTION_LABEL_KINDS.map((kind) => {
        const renamed = withLabelKind(row, kind, rowPages(rows, index, pageCount));
        const [label] = draftsFromRows([renamed]);
        return {
          label:
            label && isValidSectionLabel(label)
              ? formatSectionLabel(label, t)
              : t(`readingSchedule.kind.${kind}`),
          isSelected: kind === row.labelKind,
          onPress: () => {
            onRename(renamed);
            onClose();
          },
        };
      })}
      onClose={onClose}
    />
  );
}
