import type { ClubPreviewBook } from "@/clubs/clubs";
import { ClubPreview } from "@/clubs/page/ClubPreview";
import { useLoad } from "@/ui/hooks";
import { LoadingOrError } from "@/ui/LoadingOrError";

import { ClubPickOverview } from "./ClubPickOverview";
import { getClubPickPreview } from "./clubPicks";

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
