import { ClubPickOverview } from "@/picks/ClubPickOverview";
import { getClubPickPreview } from "@/picks/clubPicks";
import { useLoad } from "@/ui/hooks";
import { LoadingOrError } from "@/ui/LoadingOrError";

import type { ClubPreviewBook } from "../clubs";
import { ClubPreview } from "./ClubPreview";

interface VisitorPicksProps {
  clubId: string;
  reading: readonly ClubPreviewBook[];
}

/** What a club lets readers see who haven't joined. */
export function VisitorPicks({ clubId, reading }: VisitorPicksProps) {
  const { data: preview, error, reload } = useLoad(() => getClubPickPreview(clubId), [clubId]);
  return (
    <>
      {(error || !preview) && <LoadingOrError error={error} onRetry={() => void reload()} />}
      {/* Together, since the featured book would push the others down. */}
      {(preview || error) && (
        <ClubPickOverview featured={preview?.featured_book ?? null} lists={preview?.lists ?? []}>
          <ClubPreview books={reading} />
        </ClubPickOverview>
      )}
    </>
  );
}
