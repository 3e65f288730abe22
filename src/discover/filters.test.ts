import { suggestGenres } from "./filters";

test("the reader's own genres are suggested first, as far as there are books of them", () => {
  const available = ["fantasy", "horror", "romance", "poetry"] as const;
  expect(suggestGenres(["poetry", "manga", "fantasy"], available, ["fantasy"], 2)).toEqual({
    kind: "yours",
    slugs: ["poetry", "horror"],
  });
  expect(suggestGenres(["manga"], available, ["fantasy"])).toEqual({
    kind: "popular",
    slugs: ["horror", "romance", "poetry"],
  });
});
