/*
 * Shows one list as a card with up to two covers, its name and a book count, and unfolds to the
 * books when pressed. The options button beside it can open the rename form inside the same card.
 * Whether the card is open and whether it is being edited are separate states, so the form can
 * show while the books are folded away.
 */
import type { TFunction } from "i18next";
import ChevronDown from "lucide-react-native/icons/chevron-down";
import ChevronUp from "lucide-react-native/icons/chevron-up";
import { useState } from "react";
import { Pressable, StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { isStaffRole } from "@/clubs/clubs";
import { BookCover } from "@/ui/BookCover";
import { useCounted } from "@/ui/formatLocale";
import { PageCard } from "@/ui/PageCard";
import { PressRoomAround, Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { useTheme } from "@/ui/useTheme";

import { PickBook } from "./PickBook";
import { PickListForm } from "./PickListForm";
import { PickListOptions } from "./PickListOptions";
import type { ClubPickBook, ClubPickList, RankedPickBook } from "./replies";
import type { PickPartProps } from "./useClubPicks";

interface PickListRowProps extends PickPartProps {
  list: ClubPickList;
}

/** One of the club's lists. It opens to its books. */
export function PickListRow({ list, ...part }: PickListRowProps) {
  const { t } = useTranslation();
  const counted = useCounted();
  const { textSecondary } = useTheme();
  const [isOpen, setIsOpen] = useState(false);
  const [isEditing, setIsEditing] = useState(false);
  const { name, kind, books } = list;
  // The role is checked again on each render: if the reader stops being staff while editing, the
  // form disappears even though `isEditing` is still true.
  const isEdited = isEditing && isStaffRole(part.role);
  const Chevron = isOpen ? ChevronUp : ChevronDown;
  const summary =
    kind === "voted" ? "clubs.picks.listSummaryVoted" : "clubs.picks.listSummaryCurated";

  // While a curated list is edited, the form brings its own book editor, so the plain book list is
  // held back to avoid showing the books twice. A voted list's form has only the name, so its
  // books stay visible when the card is open. The text for an empty list appears in either case.
  return (
    <PageCard>
      <View style={styles.line}>
        <Pressable
          role="button"
          aria-expanded={isOpen}
          onPress={() => setIsOpen(!isOpen)}
          style={({ pressed }) => [styles.list, pressed && styles.pressed]}
        >
          {books.slice(0, 2).map(({ work_id: workId, title, cover_url: url }) => (
            <View key={workId} aria-hidden>
              <BookCover url={url} title={title} width={28} />
            </View>
          ))}
          <View style={styles.text}>
            <ThemedText type="smallBold" numberOfLines={2}>
              {name}
            </ThemedText>
            <ThemedText type="small" themeColor="textSecondary">
              {t(summary, counted(books.length))}
            </ThemedText>
          </View>
          <View aria-hidden>
            <Chevron size={20} color={textSecondary} />
          </View>
        </Pressable>
        <PickListOptions {...part} list={list} onEdit={() => setIsEditing(true)} />
      </View>
      {isEdited && <PickListForm {...part} list={list} onClose={() => setIsEditing(false)} />}
      {isOpen && books.length === 0 && (
        <ThemedText themeColor="textSecondary">{t("clubs.picks.emptyList")}</ThemedText>
      )}
      {isOpen && !(isEdited && kind === "curated") && books.length > 0 && (
        <View>
          {books.map((book) => (
            <PickBook key={book.work_id} book={book} detail={describeVotes(book, t)} />
          ))}
        </View>
      )}
    </PageCard>
  );
}

/**
 * Only ranked books carry `my_vote`, so its presence tells the two types apart; other books get no
 * detail line. With 5 upvotes, 2 downvotes and `my_vote` 1, the text is `voteSummaryUp` with up 5
 * and down 2.
 */
function describeVotes(book: ClubPickBook | RankedPickBook, t: TFunction): string | undefined {
  if (!("my_vote" in book)) return undefined;
  const { upvotes: up, downvotes: down, my_vote: mine } = book;
  // Null means the reader hasn't voted, which is different from the field being absent.
  if (mine === null) return t("clubs.picks.voteSummary", { up, down });
  return t(mine === 1 ? "clubs.picks.voteSummaryUp" : "clubs.picks.voteSummaryDown", { up, down });
}

const styles = StyleSheet.create({
  line: { flexDirection: "row", alignItems: "center", gap: Spacing.two },
  list: {
    flex: 1,
    minHeight: 44,
    flexDirection: "row",
    alignItems: "center",
    gap: Spacing.two,
    ...PressRoomAround,
  },
  text: { flex: 1 },
  pressed: { opacity: 0.7 },
});
