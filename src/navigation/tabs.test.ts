import {
  countPagesAboveStart,
  countPagesToClose,
  findTabsState,
  getFocusedTab,
  hrefInTab,
  type PageRoute,
} from "./tabs";

test("an address opens in the focused tab unless it names its own place", () => {
  expect(hrefInTab("/stats", "(clubs)")).toBe("/(tabs)/(clubs)/stats");
  expect(hrefInTab({ pathname: "/book/[workId]", params: { workId: "a" } }, "(books)")).toEqual({
    pathname: "/(tabs)/(books)/book/[workId]",
    params: { workId: "a" },
  });
  for (const href of ["/(tabs)/(books)/stats", "order"]) {
    expect(hrefInTab(href, "(clubs)")).toBe(href);
  }
  expect(hrefInTab("/stats", null)).toBe("/stats");
});

test("the tabs are found wherever they stand in the navigation state", () => {
  const tabs = {
    index: 1,
    routes: [{ name: "(books)" }, { name: "(clubs)", state: { index: 2, routes: [] } }],
  };
  const root = {
    routes: [{ name: "__root", state: { routes: [{ name: "(tabs)", state: tabs }] } }],
  };

  const found = findTabsState(root);
  expect(getFocusedTab(found)).toBe("(clubs)");
  expect(countPagesAboveStart(found, "(clubs)")).toBe(2);
  expect(countPagesAboveStart(found, "(books)")).toBe(0);
  expect(getFocusedTab(findTabsState({ routes: [{ name: "(auth)" }] }))).toBeNull();
});

test("closing a thing closes its pages and what lies above them, never the whole stack", () => {
  const page = (name: string, clubId?: string): PageRoute => ({ name, params: { clubId } });
  const start = page("clubs");
  const club = page("clubs/[clubId]/index", "a");
  const settings = page("clubs/[clubId]/settings", "a");
  const otherClub = page("clubs/[clubId]/index", "b");
  const count = (routes: PageRoute[], pattern = "clubs/[clubId]") =>
    countPagesToClose(routes, routes.length - 1, pattern, "a");

  expect(count([start, otherClub, club, settings])).toBe(2);
  expect(count([start, club, otherClub, settings])).toBe(3);
  expect(count([start, otherClub])).toBeNull();
  expect(count([club, settings])).toBeNull();
  expect(count([start, club], "clubs")).toBeNull();
  const raft = { name: "read-together/[sharedReadId]", params: { sharedReadId: "a" } };
  expect(count([start, raft, otherClub, raft], raft.name)).toBe(3);
});
