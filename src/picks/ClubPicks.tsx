import type { ClubPartProps } from "@/clubs/clubView";
import { LoadingOrError } from "@/ui/LoadingOrError";

import { ManagedPicks } from "./ManagedPicks";
import { MemberPicks } from "./MemberPicks";
import { useClubPicks } from "./useClubPicks";

interface ClubPicksProps extends ClubPartProps {
  /** What staff do with the picks, in place of what all members do. */
  isManaging?: boolean;
}

/** A club's lists of books, and what its members want to read next. */
export function ClubPicks({ isManaging = false, ...part }: ClubPicksProps) {
  const picks = useClubPicks(part);
  const { data: settings, error, reload } = picks.settings;
  const Picks = isManaging ? ManagedPicks : MemberPicks;
  return (
    <>
      {(error || !settings) && <LoadingOrError error={error} onRetry={() => void reload()} />}
      {settings && <Picks {...part} picks={picks} settings={settings} />}
    </>
  );
}
