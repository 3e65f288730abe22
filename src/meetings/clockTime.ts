/** A time of day as clocks with 24 hours show it, such as "19:05". */
export type ClockTime = string;

export function toClockTime(moment: Date): ClockTime {
  const pad = (number: number) => String(number).padStart(2, "0");
  return `${pad(moment.getHours())}:${pad(moment.getMinutes())}`;
}

/** Today at that time; at seven in the evening where none is chosen yet. */
export function timeToDate(time: ClockTime | null): Date {
  const [hours = 19, minutes = 0] = time ? time.split(":").map(Number) : [];
  const moment = new Date();
  moment.setHours(hours, minutes, 0, 0);
  return moment;
}
