import ArrowDown from "lucide-react-native/icons/arrow-down";
import ArrowUp from "lucide-react-native/icons/arrow-up";
import BookOpen from "lucide-react-native/icons/book-open";
import CalendarRange from "lucide-react-native/icons/calendar-range";
import Check from "lucide-react-native/icons/check";
import MessageCircleQuestion from "lucide-react-native/icons/message-circle-question-mark";
import RefreshCw from "lucide-react-native/icons/refresh-cw";
import Trash2 from "lucide-react-native/icons/trash-2";

import { useTranslation } from "@/backend/i18n";
import { ActionMenu, type MenuAction } from "@/ui/ActionMenu";

import { addClubBook, type ClubBook, finishClubBook, removeClubBook } from "../clubs";
import type { ClubPartProps } from "../clubView";
import { changeClubBooks } from "./changeClubBooks";
import type { useUpNextOrder } from "./useUpNextOrder";

interface ClubBookOptionsProps extends ClubPartProps {
  book: ClubBook;
  upNext: ReturnType<typeof useUpNextOrder>;
}

/** What staff can do with a book of their club. */
export function ClubBookOptions(props: ClubBookOptionsProps) {
  const { clubId, club, page, view, show, book, upNext } = props;
  const { t } = useTranslation();
  const { id, status, work_id: workId } = book;
  const place = upNext.books.findIndex((other) => other.id === id);
  const hasCurrentBook = page.books.some((other) => other.status === "current");
  const close = () => show({ optionsBook: null });

  const actions: MenuAction[] = [];
  const offer = (action: MenuAction) =>
    actions.push({
      ...action,
      onPress() {
        close();
        action.onPress();
      },
    });

  if (place > 0) {
    offer({
      label: t("clubs.booksTab.moveUp"),
      icon: ArrowUp,
      onPress: () => upNext.move(place, place - 1),
    });
  }
  if (place >= 0 && place < upNext.books.length - 1) {
    offer({
      label: t("clubs.booksTab.moveDown"),
      icon: ArrowDown,
      onPress: () => upNext.move(place, place + 1),
    });
  }
  if (status === "upcoming") {
    offer({
      label: t("clubs.makeCurrent"),
      icon: BookOpen,
      onPress: () =>
        show({
          confirmation: {
            message: t(hasCurrentBook ? "clubs.replaceWarning" : "clubs.startConfirm"),
            label: t("clubs.makeCurrent"),
            action: () =>
              changeClubBooks(
                clubId,
                () => addClubBook(clubId, workId, "current"),
                (books) => books.some((other) => other.id === id && other.status === "current"),
              ),
          },
        }),
    });
  }
  if (status !== "finished" && !view.isManagingBooks) {
    offer({
      label: t("readingSchedule.editor.open"),
      icon: CalendarRange,
      onPress: () => show({ scheduleBookId: id }),
    });
    offer({
      label: t("readingSchedule.questions.open"),
      icon: MessageCircleQuestion,
      onPress: () => show({ questionsBookId: id }),
    });
  }
  if (status === "current") {
    offer({
      label: t("clubs.replaceCurrent"),
      icon: RefreshCw,
      onPress: () => show({ picker: "current" }),
    });
    offer({
      label: t("clubs.finish"),
      icon: Check,
      onPress: () =>
        show({
          confirmation: {
            message: t("clubs.finishConfirm"),
            label: t("clubs.finish"),
            action: () =>
              changeClubBooks(
                clubId,
                () => finishClubBook(id),
                (books) => books.some((other) => other.id === id && other.status === "finished"),
              ),
          },
        }),
    });
  }
  offer({
    label: t("clubs.removeBook"),
    icon: Trash2,
    isDestructive: true,
    onPress: () =>
      show({
        confirmation: {
          message: t(
            status === "current" ? "clubs.removeCurrentConfirm" : "clubs.removeBookConfirm",
          ),
          label: t("clubs.removeBook"),
          action: () =>
            changeClubBooks(
              clubId,
              () => removeClubBook(id),
              (books) => books.every((other) => other.id !== id),
            ),
          isDestructive: true,
        },
      }),
  });

  return (
    <ActionMenu
      visible
      title={book.works?.title ?? t("clubs.books")}
      actions={actions}
      isBusy={club.isBusy}
      onClose={close}
    />
  );
}
