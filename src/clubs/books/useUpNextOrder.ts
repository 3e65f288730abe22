import { useRef, useState } from "react";

import { createSaver } from "@/backend/saver";
import { useStable } from "@/ui/hooks";
import { moveItem } from "@/ui/reorder";

import { type ClubBook, getClubBooks, reorderClubUpcoming } from "../clubs";
import type { ClubPartProps } from "../clubView";
import { changeClubBooks } from "./changeClubBooks";
import { getUpNext } from "./clubBooks";

/** Up next as staff put it in order. A move shows at once; of those made during a save the last goes next. */
export function useUpNextOrder({ clubId, club, page, view, show }: ClubPartProps) {
  const books = getUpNext(page.books, view.pendingUpNextOrder);
  /** The order that the moves on the screen began with, or the one of them that was saved last. */
  const seen = useRef<readonly string[]>([]);
  /** The orders that were sent since then. Only their answers may have been lost. */
  const tries = useRef<(readonly string[])[]>([]);
  async function send(order: readonly string[]) {
    if (tries.current.length > 0) {
      const newest = getUpNext(await getClubBooks(clubId));
      seen.current = tries.current.find((sent) => isOrder(sent, newest)) ?? seen.current;
    }
    tries.current.push(order);
    await reorderClubUpcoming(clubId, order, seen.current);
  }
  const save = useStable(async (order: readonly string[]) => {
    const isSaved = await club.run(() =>
      changeClubBooks(
        clubId,
        () => send(order),
        (saved) => isOrder(order, getUpNext(saved)),
      ),
    );
    if (!isSaved) return;
    seen.current = order;
    tries.current = [];
  });
  const [saveNext] = useState(() => createSaver(save));

  async function move(from: number, to: number) {
    const order = moveItem(books, from, to).map(({ id }) => id);
    if (isOrder(order, books)) return;
    if (!view.pendingUpNextOrder) seen.current = books.map(({ id }) => id);
    show({ pendingUpNextOrder: order });
    await saveNext(order);
    show({ pendingUpNextOrder: null });
  }

  return {
    books,
    move: (from: number, to: number) => void move(from, to),
    isSaving: view.pendingUpNextOrder !== null,
  };
}

function isOrder(ids: readonly string[], books: readonly ClubBook[]): boolean {
  return ids.length === books.length && books.every(({ id }, place) => id === ids[place]);
}
