import { joinParts } from "@/backend/text";
import { OptionBox } from "@/ui/OptionBox";

import type { Edition } from "./editions";
import { useEditionTexts } from "./useEditionTexts";

interface EditionOptionProps {
  edition: Edition;
  /** Said behind the edition's own details. */
  remark?: string | false;
  isSelected: boolean;
  onPress: () => void;
}

/** One of a work's editions; the group around them is a "radiogroup". */
export function EditionOption({ edition, remark, ...option }: EditionOptionProps) {
  const { description } = useEditionTexts(edition);
  return <OptionBox label={joinParts(description, remark)} {...option} />;
}
