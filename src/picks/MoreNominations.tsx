import { useTranslation } from "@/backend/i18n";
import { Button } from "@/ui/Button";
import { ErrorText } from "@/ui/ErrorText";

import type { ClubPicksState } from "./useClubPicks";

/** Reads on where there are more nominations than were loaded at once. */
export function MoreNominations({ list }: { list: ClubPicksState["nominations"] }) {
  const { t } = useTranslation();
  if (!list.hasMore) return null;
  return (
    <>
      <ErrorText message={list.moreError} />
      <Button
        label={t("clubs.picks.loadMore")}
        variant="secondary"
        size="small"
        loading={list.isLoadingMore}
        onPress={() => void list.loadMore()}
      />
    </>
  );
}
