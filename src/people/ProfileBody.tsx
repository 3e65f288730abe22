import BookOpen from "lucide-react-native/icons/book-open";
import type { ReactNode } from "react";
import { useTranslation } from "react-i18next";
import { StyleSheet, View } from "react-native";

import type { LibraryBook } from "@/library/books";
import { LibraryStrip } from "@/library/LibraryStrip";
import { openPage } from "@/shell/navigation";
import { useLoad } from "@/ui/hooks";
import { LoadingOrError } from "@/ui/LoadingOrError";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { ThemedView } from "@/ui/ThemedView";
import { useTheme } from "@/ui/useTheme";

import { BooksInCommonRow } from "./BooksInCommonRow";
import { FeaturedList } from "./FeaturedList";
import { nameOrUsername } from "./person";
import { ProfileBookLists } from "./ProfileBookLists";
import { getProfileContent } from "./profileContent";
import { ProfileReviews } from "./ProfileReviews";
import { getLibraryAudience, type Profile } from "./profiles";
import { DEFAULT_PROFILE_SECTIONS, getProfileSections } from "./profileSections";
import { SectionHeader } from "./SectionHeader";
import { ShowcaseRow } from "./ShowcaseRow";

/** The books and reviews on a profile. The flags say what the reader may see. */
export function ProfileBody({ profile }: { profile: Profile }) {
  const { t } = useTranslation();
  const { id, username, isMe, canSeeActivity, canSeeFinished, canSeeReviews, canSeeShelves } =
    profile;

  // Other rights mean other content: what was shown before goes at once.
  const rights = [canSeeActivity, canSeeFinished, canSeeReviews, canSeeShelves];
  const {
    data: content,
    error,
    reload,
  } = useLoad(() => getProfileContent(profile), [id, ...rights], {
    on: "focus",
    fallback: t("profile.loadFailed"),
  });
  const { data: sections } = useLoad(
    async () => (await getProfileSections(id).catch(() => null)) ?? DEFAULT_PROFILE_SECTIONS,
    [id],
    { on: "focus" },
  );
  const isLibraryHidden = !canSeeShelves && !canSeeFinished && !canSeeActivity;

  return (
    <View style={styles.body}>
      {content && canSeeFinished && sections?.isShowcaseShown && (
        <ShowcaseRow books={content.showcase} isMe={isMe} title={sections.showcaseTitle} />
      )}
      {content && content.reading.length > 0 && (
        <Section header={<SectionHeader title={t("profile.currentlyReading")} />}>
          <LibraryStrip books={content.reading} percents={content.readingPercents} />
        </Section>
      )}
      {sections?.featuredListId && (
        <FeaturedList
          listId={sections.featuredListId}
          look={sections.featuredListLook}
          isMe={isMe}
        />
      )}
      {profile.booksFinished !== null && <BooksFinished count={profile.booksFinished} />}
      <ProfileBookLists userId={id} username={username} isMe={isMe} />
      {!content && <LoadingOrError error={error} onRetry={reload} />}

      {content && content.inCommon.totalCount > 0 && <BooksInCommonRow {...content.inCommon} />}
      {content && <Shelf username={username} view="finished" books={content.finished} />}
      {content && <Shelf username={username} view="collection" books={content.collection} />}
      {isLibraryHidden && (
        <ThemedText themeColor="textSecondary">
          {t("profile.libraryHidden", {
            name: nameOrUsername(profile),
            audience: t(`profile.audience.${getLibraryAudience(profile)}`),
          })}
        </ThemedText>
      )}
      {content && <ProfileReviews profile={profile} reviews={content.reviews} />}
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

function BooksFinished({ count }: { count: number }) {
  const { t } = useTranslation();
  const { textSecondary } = useTheme();
  return (
    <ThemedView type="backgroundElement" style={styles.summary}>
      <View aria-hidden>
        <BookOpen size={20} color={textSecondary} />
      </View>
      <ThemedText type="smallBold">{t("profile.booksFinished", { count })}</ThemedText>
    </ThemedView>
  );
}

const styles = StyleSheet.create({
  body: { gap: Spacing.four },
  section: { gap: Spacing.two },
  summary: {
    flexDirection: "row",
    alignItems: "center",
    gap: Spacing.two,
    padding: Spacing.three,
    borderRadius: Spacing.three,
  },
});
