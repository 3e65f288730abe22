import { formatTime } from "@/ui/days";
import { useFormatLocale } from "@/ui/formatLocale";
import { PickedField } from "@/ui/PickedField";

import { type ClockTime, timeToDate, toClockTime } from "./clockTime";
import { openTimePicker } from "./openTimePicker";

interface TimeFieldProps {
  label: string;
  value: ClockTime | null;
  onChange: (time: ClockTime) => void;
}

export function TimeField({ label, value, onChange }: TimeFieldProps) {
  const locale = useFormatLocale();
  const moment = timeToDate(value);

  return (
    <PickedField
      label={label}
      text={value && formatTime(moment, locale)}
      onPress={() => openTimePicker({ value: toClockTime(moment), onPick: onChange })}
    />
  );
}
