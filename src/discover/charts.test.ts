import { type ChartEntry, groupByGenre, toChartEntry, toSearchQuery } from "./charts";

const row = {
  id: "1",
  genre: "all",
  genre_name: "All",
  rank: "7",
  title: "Emma",
  author: "",
  movement: "n/a",
  is_new: "true",
  nights_on_chart: 3,
  max_sales_jump_pct: 37.6,
  work_id: "",
};

test("what is missing from an entry is left open, but not its place", () => {
  expect(toChartEntry(row)).toMatchObject({
    rank: 7,
    author: null,
    movement: null,
    isNew: false,
    workId: null,
  });
  expect(toChartEntry({ ...row, rank: "seven" })).toBeNull();
  expect(toChartEntry({ ...row, nights_on_chart: undefined })).toBeNull();
});

test("the chart over all books comes first, the others by name, each by rank", () => {
  const entries = [
    ["romance", "Romance", 2],
    ["all", "Überall", 1],
    ["romance", "Love", 1],
    ["fantasy", "Fantasy", 1],
  ].map(([genre, genreName, rank]) => ({ genre, genreName, rank }) as ChartEntry);
  expect(
    groupByGenre(entries).map((group) => [group.genreName, group.entries.map(({ rank }) => rank)]),
  ).toEqual([
    ["Überall", [1]],
    ["Fantasy", [1]],
    ["Romance", [1, 2]],
  ]);
});

test.each([
  ["Harbour Lights: A Novel", "Ann Vale", "Harbour Lights Ann Vale"],
  ["Harbour Lights (Large Print)", null, "Harbour Lights"],
  ["(Untitled)", null, "(Untitled)"],
])("%s by %s is searched for as %s", (title, author, query) => {
  expect(toSearchQuery({ title, author })).toBe(query);
});
