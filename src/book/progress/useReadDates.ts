import { useState } from "react";
import { useTranslation } from "react-i18next";

import { type IsoDay, todayIsoDay } from "@/ui/days";
import {
  type DatePartsResult,
  endsBeforeStart,
  isSamePartialDay,
  type PartialDay,
  readDateParts,
  toDateParts,
} from "@/ui/partialDay";

interface ReadDates {
  startedOn: PartialDay | null;
  finishedOn: PartialDay | null;
}

/** The start and the finish of a read while they are being typed. */
export function useReadDates(initial: ReadDates) {
  const { t } = useTranslation();
  const [started, setStarted] = useState(() => toDateParts(initial.startedOn));
  const [finished, setFinished] = useState(() => toDateParts(initial.finishedOn));
  const [shouldShowProblem, setShouldShowProblem] = useState(false);
  const [message, setMessage] = useState<string | null>(null);

  const typedStart = readDateParts(started, todayIsoDay());
  const typedFinish = readDateParts(finished, todayIsoDay());
  const hasProblem = typedStart.kind === "invalid" || typedFinish.kind === "invalid";
  const startedOn = valueOf(typedStart);
  const finishedOn = valueOf(typedFinish);

  return {
    startedField: { parts: started, onChangeParts: setStarted, shouldShowProblem },
    finishedField: { parts: finished, onChangeParts: setFinished, shouldShowProblem },
    /** Null as long as it isn't typed right. */
    startedOn,
    message,
    isChanged:
      hasProblem ||
      !isSamePartialDay(startedOn, initial.startedOn) ||
      !isSamePartialDay(finishedOn, initial.finishedOn),

    /** The dates to save. Null when they can't be: the fields or the message then say why. */
    check(rules: { needsFinish: boolean; stoppedOn?: IsoDay | null }): ReadDates | null {
      setMessage(null);
      if (hasProblem) {
        setShouldShowProblem(true);
        return null;
      }
      if (rules.needsFinish && !finishedOn) {
        setMessage(t("dates.finishNeeded"));
        return null;
      }
      const stoppedOn: PartialDay | null = rules.stoppedOn
        ? { on: rules.stoppedOn, precision: "day" }
        : null;
      if (endsBeforeStart(startedOn, finishedOn) || endsBeforeStart(startedOn, stoppedOn)) {
        setMessage(t("book.dates.endBeforeStart"));
        return null;
      }
      return { startedOn, finishedOn };
    },
  };
}

function valueOf(typed: DatePartsResult): PartialDay | null {
  return typed.kind === "valid" ? typed.value : null;
}
