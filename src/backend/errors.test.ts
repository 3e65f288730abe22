import { addReader, signInAs } from "../../local/testing/readers";
import { FunctionError } from "./calls";
import { supabase } from "./client";
import { getErrorMessage, textError } from "./errors";

const FALLBACK = "Couldn't load this book.";
const refusal = (message: string, code = "") => ({ message, code });
const shown = (error: unknown) => getErrorMessage(error, FALLBACK);

test("readers see our sentences and what our procedures refuse", () => {
  expect(shown(textError(refusal("Pick up to 4 books.", "P0001")))).toBe("Pick up to 4 books.");
  expect(shown(textError({ message: "list_full" }, { list_full: "common.cantBeUndone" }))).toBe(
    "This can't be undone.",
  );
  expect(shown(new Error("Enter your email address."))).toBe("Enter your email address.");
  const texts = { otherwise: "common.genericError" } as const;
  expect(shown(textError(refusal("too_often", "P0001"), texts))).toContain("try again later");
});

test.each([
  ["a gateway's page", textError(refusal("<html><h1>502 Bad Gateway</h1></html>"))],
  ["a bare code", textError(refusal("not_found", "P0001"))],
  ["a lost connection", textError(refusal("TypeError: Failed to fetch"))],
  ["the browser", new TypeError("Failed to fetch")],
  ["an aborted request", new DOMException("signal is aborted", "AbortError")],
  ["a function", new FunctionError(401, "unauthorized")],
  ["no error at all", "oops"],
])("the page's own text stands in place of %s", (_source, failure) =>
  expect(shown(failure)).toBe(FALLBACK),
);

test("what the database and the photo store say stays between them and the code", async () => {
  await signInAs(await addReader());
  const { error: malformed } = await supabase.from("works").select("id").eq("id", "not-a-book");
  const { error: gone } = await supabase
    .from("app_releases")
    .select("*")
    .eq("build_number", -1)
    .single();
  const { error: refused } = await supabase.storage.from("avatars").upload("a.jpg", "photo");

  for (const error of [malformed, gone, refused]) {
    expect(error?.message).toMatch(/ /);
    const passedOn = textError(error ?? new Error("no error"));
    expect(shown(passedOn)).toBe(FALLBACK);
    expect(passedOn.cause).toBe(error);
  }
  expect(gone?.code).toBe("PGRST116");
});
