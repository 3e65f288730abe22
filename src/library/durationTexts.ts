import { useTranslation } from "@/backend/i18n";
import { useFormatLocale } from "@/ui/formatLocale";

import { splitMinutes } from "./progressRules";

/** "1 h 20 min" or "5 minutes". */
export function useMinutesText(): (minutes: number) => string {
  const { t } = useTranslation();
  const locale = useFormatLocale();
  return (total) => {
    const { hours, minutes } = splitMinutes(total);
    if (hours === 0) {
      return t("book.timer.minutes", { count: minutes, formatted: minutes.toLocaleString(locale) });
    }
    return t("book.timer.hoursMinutes", {
      hours: hours.toLocaleString(locale),
      minutes: minutes.toLocaleString(locale),
    });
  };
}

/** "1 h 20 min 5 s", from the largest part that isn't zero. */
export function useSecondsText(): (seconds: number) => string {
  const { t } = useTranslation();
  const locale = useFormatLocale();
  return (total) => {
    const { hours, minutes } = splitMinutes(total / 60);
    const parts = {
      hours: hours.toLocaleString(locale),
      minutes: minutes.toLocaleString(locale),
      seconds: (Math.floor(total) % 60).toLocaleString(locale),
    };
    if (hours > 0) return t("book.timer.hoursMinutesSeconds", parts);
    return t(minutes > 0 ? "book.timer.minutesSeconds" : "book.timer.seconds", parts);
  };
}
