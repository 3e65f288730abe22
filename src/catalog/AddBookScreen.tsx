import { useLocalSearchParams } from "expo-router";
import { useRef, useState } from "react";
import { useTranslation } from "react-i18next";

import { makeRequestKey } from "@/backend/requestKey";
import { replacePage } from "@/shell/navigation";
import { Button } from "@/ui/Button";
import { ErrorText } from "@/ui/ErrorText";
import { useAction } from "@/ui/hooks";
import { Screen } from "@/ui/Screen";
import { TextField } from "@/ui/TextField";
import { ThemedText } from "@/ui/ThemedText";

import { BookMatchPrompt } from "./BookMatchPrompt";
import { submitMissingBook } from "./books";
import { addToBookLikeThis, findBooksLikeThis } from "./booksLikeThis";
import { cleanIsbn } from "./isbn";
import { getLikelyMatchKey, type LikelyMatch } from "./likelyMatches";
import { type BookFields, checkBook, type CheckedBook } from "./typedBook";

/** Where a reader types in a book that no search finds. */
export function AddBookScreen() {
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
  const edits = useRef(0);

  async function create(book: CheckedBook) {
    const workId = await submitMissingBook({
      title: book.title,
      authors: book.authors,
      isbn: book.isbn || undefined,
      publisher: book.publisher || undefined,
      publishedYear: book.year ? Number(book.year) : undefined,
    });
    replacePage({ pathname: "/book/[workId]", params: { workId } });
  }

  const submitting = useAction(async () => {
    const book = checkBook(fields);
    const editsBefore = edits.current;
    const found = await findBooksLikeThis({ ...book, isbn: book.isbn || undefined });
    // What was found belongs to a book that is no longer in the fields.
    if (edits.current !== editsBefore) return;
    if (found.length > 0) setMatches(found);
    else await create(book);
  });
  const addingNew = useAction(() => create(checkBook(fields)));
  const picking = useAction(async (match: LikelyMatch) => {
    const book = checkBook(fields);
    setPickingKey(getLikelyMatchKey(match));
    const added = await addToBookLikeThis(match, book, visitKey).catch((cause: unknown) => {
      throw new Error(t("addBook.match.failed"), { cause });
    });
    const { workId, editionId } = added;
    replacePage({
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

  const fieldProps = (name: keyof BookFields) => ({
    label: t(name === "title" ? "addBook.bookTitle" : `addBook.${name}`),
    value: fields[name],
    onChangeText: (text: string) => {
      setFields((last) => ({ ...last, [name]: text }));
      if (name === "publisher" || name === "year") return;
      edits.current += 1;
      setMatches([]);
    },
  });

  return (
    <Screen>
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
