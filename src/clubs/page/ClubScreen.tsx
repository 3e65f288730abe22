/*
 * Decides what a club's route shows and holds the state that its parts share. ClubRouteScreen
 * turns away guests and malformed ids; ClubScreen then loads the club, what is open in it and its
 * overview through three hooks. Their results go down as props to the header's menu, the tabs and
 * the dialogs, which ask for panels by calling show. A page with a role leads to ClubBody with its
 * tabs, one without to ClubVisit.
 */
import { useLocalSearchParams } from "expo-router";
import Flag from "lucide-react-native/icons/flag";
import { type ComponentType, useEffect, useState } from "react";
import { StyleSheet, View } from "react-native";

import { useAuth } from "@/account/AuthProvider";
import { useTranslation } from "@/backend/i18n";
import { isUuid } from "@/backend/readers";
import { ReportForm } from "@/safety/ReportForm";
import { Button } from "@/ui/Button";
import { EmptyNote } from "@/ui/EmptyNote";
import { useWaitForPart } from "@/ui/hooks";
import { LoadingOrError } from "@/ui/LoadingOrError";
import { PoliteNote } from "@/ui/PoliteNote";
import { Screen } from "@/ui/Screen";
import { Spacing } from "@/ui/theme";
import { ViewTabs } from "@/ui/ViewTabs";

import { ClubPickerPanel } from "../books/ClubPickerPanel";
import { isStaffRole, reportClub } from "../clubs";
import type { ClubTab } from "../clubView";
import { useClub } from "../useClub";
import { ClubBooksTab } from "./ClubBooksTab";
import { ClubBookTools } from "./ClubBookTools";
import { ClubDialogs } from "./ClubDialogs";
import { ClubHeader } from "./ClubHeader";
import { ClubMembersTab } from "./ClubMembersTab";
import { ClubOptions } from "./ClubOptions";
import { type ClubOverviewProps, ClubOverviewTab } from "./ClubOverviewTab";
import { ClubPlaceholder, ClubTabPlaceholder } from "./ClubPlaceholder";
import { ClubVisit } from "./ClubVisit";
import { useClubOverview } from "./useClubOverview";
import { useClubView } from "./useClubView";

/**
 * Typed by the widest props, so ClubBody can render whichever tab is chosen in the same way; a tab
 * that needs fewer of them still fits. A new ClubTab without an entry here fails to compile.
 */
const TABS: Record<ClubTab, ComponentType<ClubOverviewProps>> = {
  overview: ClubOverviewTab,
  books: ClubBooksTab,
  members: ClubMembersTab,
};

/**
 * Checks the session and the id before ClubScreen is mounted, so its hooks don't load anything for
 * a guest or for an id that can't exist.
 */
export function ClubRouteScreen() {
  const { clubId } = useLocalSearchParams<{ clubId: string }>();
  const { t } = useTranslation();
  const isSignedIn = useAuth().session !== null;
  // The key starts everything afresh for another club; without it the remembered height and the
  // note on a sent report would carry over.
  if (isSignedIn && isUuid(clubId)) return <ClubScreen key={clubId} clubId={clubId} />;
  return (
    <Screen>
      <EmptyNote>{t(isSignedIn ? "clubs.unavailable" : "clubs.guest")}</EmptyNote>
    </Screen>
  );
}

/** One club: to its members what they do together, to others what it is and how they join. */
function ClubScreen({ clubId }: { clubId: string }) {
  const { t } = useTranslation();
  const club = useClub(clubId);
  const isVisitor = club.role === null;
  const { view, show, closeAll } = useClubView(club.role);
  const overview = useClubOverview(clubId, isVisitor, view.tab);
  // Also once a visitor has joined: members see more.
  const isWaiting = useWaitForPart(!isVisitor && !overview.isKnown, Boolean(club.data?.role));
  // Kept for as long as this screen is mounted. It shows the note of thanks and is also passed to
  // canReportClub through the menu.
  const [isReportSent, setIsReportSent] = useState(false);
  // The height of the page when it was last complete. Above 0 it also tells that the page has been
  // seen once: a later load then shows a small indicator in the header instead of the placeholder.
  const [height, setHeight] = useState(0);
  const { data: page, error } = club;
  // Asks for the role too, since the picker may still be set in the view when the reader has lost
  // theirs. The error and the report form then aren't held back for a picker that isn't rendered.
  const isPicking = view.picker !== null && isStaffRole(page?.role ?? null);

  // Why a book couldn't be brought in is forgotten with the picker, however that was closed.
  const { clearRunError } = club;
  // The effect does nothing when the picker opens: clearRunError is its cleanup and runs when the
  // picker changes or closes, or the screen is unmounted. The function has to stay the same
  // between renders, or an error would be cleared by the next one.
  useEffect(() => (view.picker ? clearRunError : undefined), [view.picker, clearRunError]);

  // Here null is an answer, that there is no such club for this reader, while undefined means that
  // none has come yet.
  const isGone = page === null && !club.isLoading;
  // With a page, the wait is for the overview; without one, it lasts until an answer or an error
  // arrives.
  const isAwaited = page ? isWaiting : !isGone && !error;
  const retry = () => void club.refresh();
  // ClubOptions is rendered in every state, since it sets the screen's header, while the dialogs
  // wait for a page. An open report form takes the place of a visitor's content, and an open
  // picker hides the form without closing it, so it returns afterwards.
  return (
    <Screen>
      <View
        // Read anew on each return, the page keeps its height meanwhile, and the reader their place in it.
        style={[styles.page, isAwaited && { minHeight: height }]}
        onLayout={({ nativeEvent: { layout } }) => {
          // Measured only when complete: the height of a half loaded page would otherwise replace
          // the full one, and the page would shrink under the reader at the next return.
          if (page && !isAwaited && layout.height > 0) setHeight(layout.height);
        }}
      >
        <ClubOptions
          clubId={clubId}
          club={club}
          show={show}
          isReportSent={isReportSent}
          isWaiting={club.isBusy || (club.isLoading && height > 0)}
        />
        {page && <ClubHeader page={page} />}
        {/* The picker says it under the book that was chosen. */}
        {error && !isPicking && <LoadingOrError error={error} onRetry={retry} />}
        {isAwaited && !page && height === 0 && <ClubPlaceholder />}
        {isGone && !error && (
          <>
            <EmptyNote>{t("clubs.unavailable")}</EmptyNote>
            <Button label={t("common.retry")} variant="secondary" onPress={retry} />
          </>
        )}
        <PoliteNote>{isReportSent ? t("clubs.reportSent") : null}</PoliteNote>
        {view.isReporting && !isPicking && (
          <ReportForm
            id={clubId}
            title={t("clubs.report")}
            submitLabel={t("clubs.report")}
            submitIcon={Flag}
            onSubmit={(reason, details) => reportClub(clubId, reason, details)}
            onSent={() => {
              setIsReportSent(true);
              show({ isReporting: false });
            }}
            onCancel={() => show({ isReporting: false })}
          />
        )}
        {page && !page.role && !view.isReporting && (
          <ClubVisit clubId={clubId} club={club} page={page} />
        )}
        {page?.role && (
          <ClubBody {...{ clubId, club, page, overview, view, show, isWaiting }} role={page.role} />
        )}
        {page && <ClubDialogs {...{ clubId, club, view, show, closeAll }} />}
      </View>
    </Screen>
  );
}

/** The three tabs that members see, or what staff have opened in their place. */
function ClubBody({ isWaiting, ...part }: ClubOverviewProps & { isWaiting: boolean }) {
  const { t } = useTranslation();
  const { role, view, show } = part;
  // Decides about the picker and the book tools alike, so both vanish as soon as the role is no
  // longer a staff one, even if the view still has them open.
  const isStaff = isStaffRole(role);
  const Tab = TABS[view.tab];

  // The picker takes the place of tabs and tools together, except while books are being managed,
  // when both stay.
  if (isStaff && view.picker && !view.isManagingBooks) return <ClubPickerPanel {...part} />;
  // An open report form hides the tabs but not the tools of the staff. Choosing a tab also ends
  // the managing of books, so that it doesn't linger on a tab where it wasn't started.
  return (
    <>
      {!view.isReporting && (
        <>
          <ViewTabs
            value={view.tab}
            options={[
              { value: "overview", label: t("clubs.overview") },
              { value: "books", label: t("clubs.books") },
              { value: "members", label: t("clubs.members") },
            ]}
            onChange={(tab) => show({ tab, isManagingBooks: false })}
          />
          {isWaiting ? <ClubTabPlaceholder /> : <Tab {...part} />}
        </>
      )}
      {isStaff && <ClubBookTools {...part} />}
    </>
  );
}

const styles = StyleSheet.create({ page: { gap: Spacing.three } });
