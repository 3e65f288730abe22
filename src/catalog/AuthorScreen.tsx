import { Stack, useLocalSearchParams } from "expo-router";
import { StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { getShelfLabel, getShelfStatesForWorks, toCatalogWorkId } from "@/library/shelfStates";
import { openBookPage } from "@/navigation/navigation";
import { NotFoundScreen } from "@/navigation/NotFoundScreen";
import { useLoad } from "@/ui/hooks";
import { LoadingOrError } from "@/ui/LoadingOrError";
import { PageList } from "@/ui/PageList";
import { Screen } from "@/ui/Screen";
import { SectionHeading } from "@/ui/SectionHeading";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";

import { type AuthorWork, getAuthorWithWorks, toAuthorQuery } from "./authors";
import { BookRow } from "./BookRow";
import { MoreFromOpenLibrary } from "./MoreFromOpenLibrary";
import { useOpenLibrarySearch } from "./useOpenLibrarySearch";

export function AuthorScreen() {
  const { authorId } = useLocalSearchParams<{ authorId: string }>();
  const { t } = useTranslation();
  const { data, error, reload } = useLoad(() => getAuthorWithWorks(authorId), [authorId]);
  const workIds = data?.works.map((work) => work.workId) ?? [];
  // Without them the books just have no labels.
  const { data: shelfStates } = useLoad(() => getShelfStatesForWorks(workIds), [workIds]);

  if (data === null) return <NotFoundScreen />;
  if (!data) {
    return (
      <Screen>
        <LoadingOrError error={error} onRetry={reload} />
      </Screen>
    );
  }

  const { author, works } = data;
  return (
    <Screen scroll={false}>
      <Stack.Screen options={{ title: author.name }} />
      <PageList
        data={works}
        keyExtractor={(work) => work.workId}
        renderItem={({ item }) => (
          <BookRow
            title={item.title}
            coverUrl={item.coverUrl}
            details={[item.firstPublishedYear?.toString() ?? null]}
            shelfLabel={getShelfLabel(shelfStates?.get(item.workId))}
            onPress={() => openBookPage(item.workId)}
          />
        )}
        ListHeaderComponent={
          <View style={styles.header}>
            <ThemedText type="subtitle" role="heading">
              {author.name}
            </ThemedText>
            <SectionHeading>{t("author.quillmere")}</SectionHeading>
          </View>
        }
        ListEmptyComponent={
          <ThemedText themeColor="textSecondary">{t("author.emptyQuillmere")}</ThemedText>
        }
        ListFooterComponent={
          author.openLibraryAuthorId ? (
            <OtherBooks openLibraryAuthorId={author.openLibraryAuthorId} works={works} />
          ) : null
        }
      />
    </Screen>
  );
}

interface OtherBooksProps {
  openLibraryAuthorId: string;
  works: readonly AuthorWork[];
}

function OtherBooks({ openLibraryAuthorId, works }: OtherBooksProps) {
  const { t } = useTranslation();
  const listedIds = new Set(works.map((work) => work.openLibraryWorkId));
  return (
    <MoreFromOpenLibrary
      search={useOpenLibrarySearch(toAuthorQuery(openLibraryAuthorId))}
      isListed={(book) => listedIds.has(toCatalogWorkId(book.openLibraryWorkId))}
      emptyText={t("author.emptyOpenLibrary")}
    />
  );
}

const styles = StyleSheet.create({
  header: { gap: Spacing.three },
});
