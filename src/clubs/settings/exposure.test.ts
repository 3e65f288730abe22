import { runInThisContext } from "node:vm";

import {
  type ClubDirectoryChoice,
  type ClubPreviewChoice,
  formatClubSettingsList,
  widensClubDirectoryAccess,
  widensClubPreview,
} from "./exposure";

test("a club opens by going public or into the search", () => {
  const hidden: ClubDirectoryChoice = { visibility: "private", is_listed: false };
  const listed = { ...hidden, is_listed: true };
  const open = { ...hidden, visibility: "public" as const };

  expect(widensClubDirectoryAccess(hidden, listed)).toBe(true);
  expect(widensClubDirectoryAccess(listed, open)).toBe(true);
  expect(widensClubDirectoryAccess(listed, hidden)).toBe(false);
  expect(widensClubDirectoryAccess(open, hidden)).toBe(false);
});

test("a preview opens by what it shows anew, never by less of it or another order", () => {
  const sections = { featured: false, current: true, upcoming: false, history: true, picks: false };
  const shown: ClubPreviewChoice = {
    has_public_preview: true,
    sections,
    outsider_list_ids: ["a", "b"],
  };
  const off = { ...shown, has_public_preview: false };
  const withSection = (name: keyof typeof sections, isOn: boolean) => ({
    ...shown,
    sections: { ...sections, [name]: isOn },
  });

  const wider = [
    widensClubPreview(off, { ...shown, outsider_list_ids: [] }),
    widensClubPreview(shown, withSection("upcoming", true)),
    widensClubPreview(shown, { ...shown, outsider_list_ids: ["a", "c"] }),
  ];
  expect(wider).toEqual([true, true, true]);

  const asMuchOrLess = [
    widensClubPreview(shown, withSection("current", false)),
    widensClubPreview(shown, withSection("picks", true)),
    widensClubPreview(shown, { ...shown, outsider_list_ids: ["b", "a"] }),
    widensClubPreview(shown, { ...withSection("featured", true), has_public_preview: false }),
  ];
  expect(asMuchOrLess).toEqual([false, false, false, false]);
});

test("names are listed as a sentence, or line by line where the phone can't", () => {
  const names = ["Current book", "Up next", "Wishes"];
  expect(formatClubSettingsList(names, "en")).toBe(names.join("\n"));
  Object.assign(Intl, { ListFormat: runInThisContext("Intl.ListFormat") });
  expect(formatClubSettingsList(names, "en")).toBe("Current book, Up next, and Wishes");
});
