import { useLocalSearchParams } from "expo-router";
import { useState } from "react";
import { useTranslation } from "react-i18next";

import { forReaders } from "@/account/forReaders";
import { makeRequestKey } from "@/backend/requestKey";
import { useOwnPage } from "@/navigation/navigation";
import { Button } from "@/ui/Button";
import { ErrorText } from "@/ui/ErrorText";
import { useAction, useLatest, useStable } from "@/ui/hooks";
import { Screen } from "@/ui/Screen";
import { TextField } from "@/ui/TextField";
import { FormWidth } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { useSendOnce } from "@/ui/useSendOnce";

import { BookMatchPrompt } from "../BookMatchPrompt";
import { submitMissingBook } from "../books";
import { cleanIsbn } from "../isbn";
import { getLikelyMatchKey, type LikelyMatch } from "../likelyMatches";
import { type BookFields, checkBook, type CheckedBook } from "../typedBook";
import { addToBookLikeThis, findBooksLikeThis } from "./booksLikeThis";

/** Where a reader types in a book that no search finds. */
export const AddBookScreen = forReaders(AddBookPage);

function AddBookPage() {
  const { t } = useTranslation();
  const params = useLocalSearchParams<{ title?: string; isbn?: string }>();
  const [fields, setFields] = useState<BookFields>({
    title: params.title ?? "",
    authors: "",
    isbn: params.isbn ?? "",
    publisher: "",
    year: "",
  });
  const [matches, setMatches] = useState<LikelyMatch[]>([]);
  const [pickingKey, setPickingKey] = useState<string | null>(null);
  // The backend knows by it that a repeated pick means the same edition.
  const [visitKey] = useState(makeRequestKey);
  // What is found for a book that is no longer in the fields is dropped, as after leaving the page.
  const { begin: beginSearch, drop: dropSearch } = useLatest();
  const page = useOwnPage();

  const create = useSendOnce(async (id, book: CheckedBook) => {
    const details = {
      title: book.title,
      authors: book.authors,
      isbn: book.isbn || undefined,
      publisher: book.publisher || undefined,
      publishedYear: book.year ? Number(book.year) : undefined,
    };
    const workId = await submitMissingBook(details, id);
    page.replace({ pathname: "/book/[workId]", params: { workId } });
  });

  const readBook = useStable(() => checkBook(fields));
  const submitting = useAction(async () => {
    const book = readBook();
    const isStillWanted = beginSearch();
    const found = await findBooksLikeThis({ ...book, isbn: book.isbn || undefined });
    if (!isStillWanted()) return;
    if (found.length > 0) setMatches(found);
    // With the publisher and year that were typed meanwhile.
    else await create(readBook());
  });
  const addingNew = useAction(() => create(readBook()));
  const picking = useAction(async (match: LikelyMatch) => {
    const book = readBook();
    setPickingKey(getLikelyMatchKey(match));
    const added = await addToBookLikeThis(match, book, visitKey).catch((cause: unknown) => {
      throw new Error(t("addBook.match.failed"), { cause });
    });
    const { workId, editionId } = added;
    page.replace({
      pathname: "/book/[workId]",
      params: { workId, ...(editionId && { editionId }) },
    });
  });

  const actions = [submitting, addingNew, picking];
  function start(run: () => Promise<boolean>) {
    if (actions.some((action) => action.isBusy)) return;
    for (const action of actions) action.clearError();
    void run();
  }

  const firstField = params.title ? "authors" : "title";
  const fieldProps = (name: keyof BookFields) => ({
    label: t(name === "title" ? "addBook.bookTitle" : `addBook.${name}`),
    value: fields[name],
    autoFocus: name === firstField,
    onChangeText: (text: string) => {
      setFields((last) => ({ ...last, [name]: text }));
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
      <TextField {...fieldProps("isbn")} inputMode="numeric" autoCorrect={false} />
      <TextField {...fieldProps("publisher")} maxLength={200} />
      <TextField {...fieldProps("year")} inputMode="numeric" maxLength={4} />
      <ErrorText message={submitting.error ?? addingNew.error ?? picking.error} />
      {matches.length > 0 ? (
        <BookMatchPrompt
          matches={matches}
          hasIsbn={cleanIsbn(fields.isbn) !== ""}
          pickingKey={picking.isBusy ? pickingKey : null}
          isAddingNew={addingNew.isBusy}
          onPick={(match) => start(() => picking.run(match))}
          onAddNew={() => start(addingNew.run)}
        />
      ) : (
        <Button
          label={t("addBook.submit")}
          loading={submitting.isBusy}
          onPress={() => start(submitting.run)}
        />
      )}
    </Screen>
  );
}
