/*
 * Shows admins two paged lists under tabs: ISBNs that were looked up in vain, and matches that
 * readers turned down. The tab and the switch for filled gaps go into useGapList, which checks the
 * rights and then fetches the next page from the matching source. Until the rights are confirmed,
 * only a loading or error view is drawn. Rows report a path, which the screen opens on Open
 * Library, showing a failure in the list's header.
 */
import { useState } from "react";
import { StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { getIsAdmin } from "@/safety/reports";
import { useSendAway } from "@/safety/useAdminList";
import { Button } from "@/ui/Button";
import { ErrorText } from "@/ui/ErrorText";
import { usePagedList } from "@/ui/hooks";
import { LoadingOrError } from "@/ui/LoadingOrError";
import { openExternalLink } from "@/ui/openExternalLink";
import { PagedList } from "@/ui/PagedList";
import { Screen } from "@/ui/Screen";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { ViewTabs } from "@/ui/ViewTabs";

import {
  CATALOG_GAP_PAGE_SIZE,
  type CatalogGap,
  getCatalogGaps,
  getRejectedMatches,
  type RejectedMatch,
} from "./catalogGaps";
import { GapRow, TurnedDownRow } from "./GapRow";

/**
 * The values are also the last part of translation keys, as in catalogGaps.tabs.missing, so a new
 * tab needs its texts too.
 */
const TABS = ["missing", "turnedDown"] as const;
type Tab = (typeof TABS)[number];
type GapItem = CatalogGap | RejectedMatch;

const OPEN_LIBRARY_URL = "https://openlibrary.org";

/**
 * Only a RejectedMatch has a reason, so the field is enough to tell the two kinds apart.
 */
const isMatch = (item: GapItem): item is RejectedMatch => "reason" in item;
/**
 * An ISBN can be listed with several editions or reasons, so a match needs all three parts to be
 * told from its neighbours.
 */
const idOf = (item: GapItem) =>
  isMatch(item) ? `${item.isbn13} ${item.openLibraryEditionId} ${item.reason}` : item.isbn13;

/** For admins: books that Open Library doesn't have or has wrongly, to be mended there by hand. */
export function CatalogGapsScreen() {
  const { t } = useTranslation();
  const [tab, setTab] = useState<Tab>("missing");
  const [isFilledShown, setIsFilledShown] = useState(false);
  const [linkError, setLinkError] = useState<string | null>(null);
  const { isAdmin, ...list } = useGapList(tab, isFilledShown);

  // Catches its own failure, so rows can call it without waiting. The path must begin with a
  // slash, as it is joined straight to the host.
  async function openLink(path: string): Promise<void> {
    setLinkError(null);
    await openExternalLink(`${OPEN_LIBRARY_URL}${path}`).catch(() =>
      setLinkError(t("catalogGaps.linkFailed")),
    );
  }

  // Also true while isAdmin is undefined, before the first answer, so nothing of the list shows
  // early.
  if (!isAdmin) {
    return (
      <Screen>
        <LoadingOrError
          error={list.isLoading ? null : list.error}
          onRetry={() => void list.reload()}
        />
      </Screen>
    );
  }
  return (
    <Screen scroll={false}>
      <PagedList<GapItem>
        list={list}
        keyExtractor={idOf}
        renderItem={({ item }) =>
          isMatch(item) ? (
            <TurnedDownRow match={item} onOpenLink={openLink} />
          ) : (
            <GapRow gap={item} onOpenLink={openLink} />
          )
        }
        emptyText={t(`catalogGaps.empty.${tab}`)}
        moreLabel={t("catalogGaps.showMore")}
        header={
          <View style={styles.header}>
            <ThemedText type="small" themeColor="textSecondary">
              {t("catalogGaps.intro")}
            </ThemedText>
            <ViewTabs
              value={tab}
              options={TABS.map((value) => ({ value, label: t(`catalogGaps.tabs.${value}`) }))}
              onChange={setTab}
            />
            <ErrorText message={linkError} />
          </View>
        }
        footer={
          tab === "missing" &&
          list.items && (
            <Button
              label={t(isFilledShown ? "catalogGaps.hideFilled" : "catalogGaps.showFilled")}
              variant="ghost"
              onPress={() => setIsFilledShown(!isFilledShown)}
            />
          )
        }
      />
    </Screen>
  );
}

/** The rights are asked for at every load; who has none is sent away. */
function useGapList(tab: Tab, isFilledShown: boolean) {
  const [isAdmin, setIsAdmin] = useState<boolean>();
  const list = usePagedList<GapItem>(
    async (loaded) => {
      // Asked before the data, so a reader without rights gets an empty last page and neither list
      // is requested.
      const hasRights = await getIsAdmin();
      setIsAdmin(hasRights);
      if (!hasRights) return { items: [], hasMore: false };
      const items =
        tab === "missing"
          ? await getCatalogGaps(isFilledShown, loaded.length)
          : await getRejectedMatches(loaded.length);
      // A full page of 50 suggests more, and 49 items end the list. If there are exactly 50 in
      // all, one further load comes back empty.
      return { items, hasMore: items.length === CATALOG_GAP_PAGE_SIZE };
    },
    idOf,
    [tab, isFilledShown],
    { on: "focus" },
  );
  // Compares with false because undefined means not known yet; an admin would otherwise be sent
  // away during the first load.
  useSendAway(isAdmin === false);
  return { ...list, isAdmin };
}

const styles = StyleSheet.create({
  header: { gap: Spacing.three },
});
