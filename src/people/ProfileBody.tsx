import type { ReactNode } from "react";
import { StyleSheet, View } from "react-native";

import { nameOrUsername } from "@/account/person";
import { useTranslation } from "@/backend/i18n";
import type { LibraryBook } from "@/library/books";
import { LibraryStrip } from "@/library/LibraryStrip";
import { openPage } from "@/navigation/navigation";
import { ReadingSummaryCard } from "@/stats/ReadingSummaryCard";
import { ErrorText } from "@/ui/ErrorText";
import { LoadingOrError } from "@/ui/LoadingOrError";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";

import { BooksInCommonRow } from "./BooksInCommonRow";
import { FeaturedList } from "./FeaturedList";
import { ProfileBookLists } from "./ProfileBookLists";
import type { ProfileAccess } from "./profileContent";
import { ProfileBodyPlaceholder } from "./ProfilePlaceholder";
import { ProfileReviews } from "./ProfileReviews";
import { getLibraryAudience, type Profile } from "./profiles";
import { SectionHeader } from "./SectionHeader";
import { ShowcaseRow } from "./ShowcaseRow";
import { useProfileContent } from "./useProfileContent";

interface ProfileBodyProps {
  access: ProfileAccess;
  /** Undefined until it is read; the rest can be on its way meanwhile. */
  profile: Profile | undefined;
  /** Something above the body is still on its way. */
  isWaiting: boolean;
  /** Why what is above the body couldn't be read again. */
  error: string | null;
}

/** The books and reviews on a profile. The flags say what the reader may see. */
export function ProfileBody({ access, profile, isWaiting, error }: ProfileBodyProps) {
  const { t } = useTranslation();
  const { content, sections, featuredList, lists, favorites, year, isAwaited } = useProfileContent(
    access,
    isWaiting,
  );

  if (!profile) return null;
  if (isAwaited) return <ProfileBodyPlaceholder />;

  const { username, isMe, canSeeFinished } = profile;
  const isLibraryHidden = !profile.canSeeShelves && !canSeeFinished && !profile.canSeeActivity;
  const { data: books } = content;
  return (
    <View style={styles.body}>
      <ErrorText message={error ?? (books ? content.error : null)} />
      {books && canSeeFinished && sections.isShowcaseShown && (
        <ShowcaseRow books={books.showcase} isMe={isMe} title={sections.showcaseTitle} />
      )}
      {books && books.reading.length > 0 && (
        <Section header={<SectionHeader title={t("profile.currentlyReading")} />}>
          <LibraryStrip books={books.reading} percents={books.readingPercents} />
        </Section>
      )}
      {featuredList && (
        <FeaturedList list={featuredList} look={sections.featuredListLook} isMe={isMe} />
      )}
      {profile.booksFinished !== null && (
        <ReadingSummaryCard
          username={username}
          isMe={isMe}
          booksFinished={profile.booksFinished}
          stats={year}
        />
      )}
      <ProfileBookLists username={username} isMe={isMe} lists={lists} favorites={favorites} />
      {!books && <LoadingOrError error={content.error} onRetry={content.reload} />}

      {books && books.inCommon.totalCount > 0 && <BooksInCommonRow {...books.inCommon} />}
      {books && <Shelf username={username} view="finished" books={books.finished} />}
      {books && <Shelf username={username} view="collection" books={books.collection} />}
      {isLibraryHidden && (
        <ThemedText themeColor="textSecondary">
          {t("profile.libraryHidden", {
            name: nameOrUsername(profile),
            audience: t(`profile.audience.${getLibraryAudience(profile)}`),
          })}
        </ThemedText>
      )}
      {books && <ProfileReviews profile={profile} reviews={books.reviews} />}
    </View>
  );
}

function Section({ header, children }: { header: ReactNode; children: ReactNode }) {
  return (
    <View style={styles.section}>
      {header}
      {children}
    </View>
  );
}

interface ShelfProps {
  username: string;
  view: "finished" | "collection";
  books: LibraryBook[];
}

function Shelf({ username, view, books }: ShelfProps) {
  const { t } = useTranslation();
  if (books.length === 0) return null;

  const title = t(`profile.${view}`);
  const seeAll = {
    label: t("profile.seeAll"),
    accessibilityLabel: `${t("profile.seeAll")}: ${title}`,
    onPress: () => openPage({ pathname: "/u/[username]/books", params: { username, view } }),
  };
  return (
    <Section header={<SectionHeader title={title} action={seeAll} />}>
      <LibraryStrip books={books} />
    </Section>
  );
}

const styles = StyleSheet.create({
  body: { gap: Spacing.four },
  section: { gap: Spacing.two },
});
