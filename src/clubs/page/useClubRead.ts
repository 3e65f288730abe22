import { useEffect } from "react";

import { onReadingScheduleChanged } from "@/library/scheduleEvents";
import { getClubRead } from "@/rafts/sharedReads";
import { useLoad } from "@/ui/hooks";

export type ClubReadState = ReturnType<typeof useClubRead>;

/** Who of the club reads its current book along. Visitors get nothing. */
export function useClubRead(clubId: string, isVisitor: boolean) {
  const { data, error, reload } = useLoad(
    async () => (isVisitor ? null : getClubRead(clubId)),
    [clubId, isVisitor],
    { on: "focus" },
  );
  useEffect(() => onReadingScheduleChanged(() => void reload()), [reload]);
  return { read: data ?? null, isKnown: data !== undefined || error !== null, reload };
}
