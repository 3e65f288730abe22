import { DateTimePickerAndroid } from "@react-native-community/datetimepicker";

import { type ClockTime, timeToDate, toClockTime } from "./clockTime";

export interface TimePickerOptions {
  value: ClockTime;
  /** Not called when the reader closes the picker without a choice. */
  onPick: (time: ClockTime) => void;
}

/** Opens the system's clock. */
export function openTimePicker({ value, onPick }: TimePickerOptions): void {
  DateTimePickerAndroid.open({
    mode: "time",
    value: timeToDate(value),
    onValueChange: (_event, moment) => onPick(toClockTime(moment)),
  });
}
