import { DateTimePickerAndroid } from "@react-native-community/datetimepicker";

import { type IsoDay, parseDay, toIsoDay } from "./days";

export interface DatePickerOptions {
  value: IsoDay;
  minimum?: IsoDay;
  maximum?: IsoDay;
  /** Not called when the reader closes the picker without a choice. */
  onPick: (day: IsoDay) => void;
}

/** Opens the system's calendar. */
export function openDatePicker({ value, minimum, maximum, onPick }: DatePickerOptions): void {
  DateTimePickerAndroid.open({
    mode: "date",
    value: parseDay(value),
    minimumDate: minimum ? parseDay(minimum) : undefined,
    maximumDate: maximum ? parseDay(maximum) : undefined,
    onValueChange: (_event, date) => onPick(toIsoDay(date)),
  });
}
