import { useLocalSearchParams } from "expo-router";
import { useState } from "react";

import { forReaders } from "@/account/forReaders";
import { useTranslation } from "@/backend/i18n";
import { useOwnPage } from "@/navigation/navigation";
import { Button } from "@/ui/Button";
import { ErrorText } from "@/ui/ErrorText";
import { useAction, useLatest } from "@/ui/hooks";
import { Screen } from "@/ui/Screen";
import { TextField } from "@/ui/TextField";
import { FormWidth } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { useForm } from "@/ui/useForm";

import { BookMatchPrompt } from "../BookMatchPrompt";
import { submitMissingBook } from "../books";
import { cleanIsbn, ISBN_INPUT } from "../isbn";
import { getLikelyMatchKey, type LikelyMatch } from "../likelyMatches";
import { type BookFields, checkBook } from "../typedBook";
import { addToBookLikeThis, findBooksLikeThis } from "./booksLikeThis";

/** Where a reader types in a book that no search finds. */
export const AddBookScreen = forReaders(AddBookPage);

function AddBookPage() {
  const { t } = useTranslation();
  const { title = "", isbn = "" } = useLocalSearchParams<{ title?: string; isbn?: string }>();
  const [matches, setMatches] = useState<LikelyMatch[]>([]);
  const [pickingKey, setPickingKey] = useState<string | null>(null);
  // What is found for a book that is no longer in the fields is dropped, as after leaving the page.
  const { begin: beginSearch, drop: dropSearch } = useLatest();
  const page = useOwnPage();
  /** With the edition that was typed. */
  const showBook = ({ workId, editionId }: { workId: string; editionId: string | null }) =>
    page.replace({
      pathname: "/book/[workId]",
      params: { workId, ...(editionId && { editionId }) },
    });

  const form = useForm({
    key: `book ${title} ${isbn}`,
    initial: { title, authors: "", isbn, publisher: "", year: "" },
    async send({ id, values }) {
      const book = checkBook(values);
      const details = {
        title: book.title,
        authors: book.authors,
        isbn: book.isbn || undefined,
        publisher: book.publisher || undefined,
        publishedYear: book.year ? Number(book.year) : undefined,
      };
      const workId = await submitMissingBook(details, id);
      // A new book's edition has the book's id, and is there if anything was typed about it.
      const hasEdition = workId === id && Boolean(book.isbn || book.publisher || book.year);
      return { workId, editionId: hasEdition ? id : null };
    },
    onSent: showBook,
  });

  const comparing = useAction(async () => {
    const book = checkBook(form.values);
    const isStillWanted = beginSearch();
    const alike = await findBooksLikeThis({ ...book, isbn: book.isbn || undefined });
    if (!isStillWanted()) return;
    // Not this very book, which an earlier try without an answer may have added.
    const found = alike.filter((match) => getLikelyMatchKey(match) !== form.id);
    if (found.length > 0) setMatches(found);
    // With the publisher and year that were typed meanwhile.
    else form.submit();
  });
  const picking = useAction(async (match: LikelyMatch) => {
    const book = checkBook(form.values);
    setPickingKey(getLikelyMatchKey(match));
    const added = await addToBookLikeThis(match, book, form.id).catch((cause: unknown) => {
      throw new Error(t("addBook.match.failed"), { cause });
    });
    showBook(added);
    form.clear();
  });

  const actions = [comparing, form, picking];
  function start(run: () => unknown) {
    if (actions.some((action) => action.isBusy)) return;
    for (const action of actions) action.clearError();
    run();
  }

  const firstField = title ? "authors" : "title";
  const fieldProps = (name: keyof BookFields) => ({
    ...form.field(name),
    label: t(name === "title" ? "addBook.bookTitle" : `addBook.${name}`),
    autoFocus: name === firstField,
    onChangeText: (text: string) => {
      form.change({ [name]: text });
      if (name === "publisher" || name === "year") return;
      dropSearch();
      setMatches([]);
    },
  });

  return (
    <Screen maxWidth={FormWidth}>
      <ThemedText themeColor="textSecondary">{t("addBook.intro")}</ThemedText>
      <TextField {...fieldProps("title")} maxLength={300} />
      <TextField {...fieldProps("authors")} helperText={t("addBook.authorsHint")} />
      <TextField {...fieldProps("isbn")} {...ISBN_INPUT} />
      <TextField {...fieldProps("publisher")} maxLength={200} />
      <TextField {...fieldProps("year")} inputMode="numeric" maxLength={4} />
      <ErrorText message={comparing.error ?? form.error ?? picking.error} />
      {matches.length > 0 ? (
        <BookMatchPrompt
          matches={matches}
          hasIsbn={cleanIsbn(form.values.isbn) !== ""}
          pickingKey={picking.isBusy ? pickingKey : null}
          isAddingNew={form.isBusy}
          onPick={(match) => start(() => picking.run(match))}
          onAddNew={() => start(form.submit)}
        />
      ) : (
        <Button
          label={t("addBook.submit")}
          loading={comparing.isBusy || form.isBusy}
          onPress={() => start(comparing.run)}
        />
      )}
    </Screen>
  );
}
