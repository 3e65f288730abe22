import type { ReactNode } from "react";
import { View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { ClubSectionTitle } from "@/clubs/ClubSectionTitle";
import { ThemedText } from "@/ui/ThemedText";

import { PickBook } from "./PickBook";
import type { ClubPickBook, RankedPickBook } from "./replies";

interface ClubPickOverviewProps {
  featured: ClubPickBook | null;
  lists: readonly { id: string; name: string; books: (ClubPickBook | RankedPickBook)[] }[];
  /** Between the featured book and the lists. */
  children?: ReactNode;
}

/** The book and the lists that a club puts forward. */
export function ClubPickOverview({ featured, lists, children }: ClubPickOverviewProps) {
  const { t } = useTranslation();
  return (
    <>
      {featured && (
        <View>
          <ClubSectionTitle title={t("clubs.featured.title")} />
          <PickBook book={featured} />
        </View>
      )}
      {children}
      {lists.length > 0 && (
        <View>
          <ClubSectionTitle title={t("clubs.picks.title")} />
          {lists.map(({ id, name, books }) => (
            <View key={id}>
              <ThemedText type="smallBold" themeColor="textSecondary" role="heading" aria-level={3}>
                {name}
              </ThemedText>
              {books.map((book) => (
                <PickBook
                  key={book.work_id}
                  book={book}
                  detail={
                    "score" in book ? t("clubs.picks.score", { score: book.score }) : undefined
                  }
                />
              ))}
            </View>
          ))}
        </View>
      )}
    </>
  );
}
