import { act, screen, waitFor } from "@testing-library/react-native";
import { type Href, router } from "expo-router";
import { renderRouter } from "expo-router/testing-library";
import { readdirSync } from "node:fs";
import { join } from "node:path";
import type { ReactTestInstance } from "react-test-renderer";

import { getClubConversationId } from "@/chat/conversations";
import { createBookList } from "@/library/bookLists";
import { getClubRead } from "@/rafts/sharedReads";

import { addReader, signInAs } from "../../local/testing/readers";
import { addClub, addWork, insert } from "../../supabase/tests/rows";

/** Each page's address, and a text by which it is known once it has all it needs. */
type Pages = Record<string, string | RegExp>;

const ACCOUNT_PAGES: Pages = {
  "/sign-in": "Sign in to your account",
  "/sign-up": "Already have an account? Sign in",
  "/verify": "Check your email",
  "/forgot-password": "Back to sign in",
};

const PAGES: Pages = {
  "/": "All books",
  "/+not-found": "There is no page at this address.",
  "/add-book": /^Can't find a book?/,
  "/author/[authorId]": "Emma",
  "/book/[workId]": "Emma",
  "/book/[workId]/notes": /^Jot down thoughts/,
  "/book/[workId]/reviews": "Made me laugh.",
  "/charts": /^No charts yet/,
  "/chat/[conversationId]": "Chat for everyone in The Night Readers.",
  "/chat/[conversationId]/info": "Open club",
  "/chat/new": "New group",
  "/chat/send-book": "Your chats",
  "/clubs": "Explore clubs",
  "/clubs/[clubId]": "The Night Readers",
  "/clubs/[clubId]/settings": "Create a 7-day link",
  "/discover": "Find friends to see what they're reading.",
  "/gallery": "Menus, sheets and dialogs",
  "/genre/[genre]": "Emma",
  "/join": "Explore clubs",
  "/list/[listId]": "Emma",
  "/list/[listId]/add": "On this list",
  "/list/[listId]/order": "Emma",
  "/messages": "No messages yet",
  "/notes": /^Notes, quotes, and new words/,
  "/profile": "Ada Marlow",
  "/profile/acknowledgements": "Open-source libraries",
  "/profile/blocked": "You haven't blocked anyone.",
  "/profile/catalog-gaps": "No missing books right now.",
  "/profile/catalog-updates": "No catalog updates",
  "/profile/crash-reports": "No open crash reports.",
  "/profile/delete-account": /^This permanently deletes/,
  "/profile/edit": "Profile photo",
  "/profile/export": /^Take your reading with you/,
  "/profile/favorites": "Emma",
  "/profile/import": "Where are your books?",
  "/profile/reports": "No open reports.",
  "/profile/settings": "Appearance",
  "/profile/whats-new": "What each update brought, newest first.",
  "/read-together": "Reading now",
  "/read-together/[sharedReadId]": "Read along",
  "/read-together/new": "This book or read isn't available.",
  "/review-books": /^No new books to review/,
  "/scan": "ISBN (scanned, or type it)",
  "/scan-batch": "Paste or type ISBNs",
  "/stats": /^\d+ in books$/,
  "/tag/[tag]": "No Quillmere books have this tag yet.",
  "/u/[username]": "Ben Okoro",
  "/u/[username]/books": "Nothing here yet.",
  "/u/[username]/connections": "No one here yet.",
  "/u/[username]/stats": /reading stats aren't visible to you/,
};

/** Signs a reader in who has something on every page; gives what the addresses above name. */
async function addRows(): Promise<Record<string, string>> {
  const reader = await addReader({ displayName: "Ada Marlow", isAdmin: true });
  const stranger = await addReader({ displayName: "Ben Okoro" });
  const work = await addWork({ title: "Emma" });
  const author = await insert("authors", { name: "Jane Austen" });
  const ofWork = { work_id: work.id };
  await insert("work_authors", { ...ofWork, author_id: author.id, position: 1 });
  await insert("work_genres", { ...ofWork, genre_slug: "fantasy" });
  await insert("owned_copies", { ...ofWork, user_id: reader.id });
  await insert("reviews", { ...ofWork, user_id: reader.id, body: "Made me laugh." });
  const club = await addClub({ owner: reader }, { name: "The Night Readers" });
  await insert("club_books", { ...ofWork, club_id: club.id, status: "current" });
  await signInAs(reader);
  const listId = await createBookList("Winter", [work.id]);
  return {
    workId: work.id,
    authorId: author.id,
    clubId: club.id,
    conversationId: (await getClubConversationId(club.id)) ?? "",
    sharedReadId: (await getClubRead(club.id))?.id ?? "",
    listId,
    username: stranger.username,
    genre: "fantasy",
    tag: "wit",
  };
}

/** What a screen reader says before a choice. */
function findGroupName({ parent }: ReactTestInstance): string | undefined {
  if (!parent) return undefined;
  const { role, "aria-label": name } = parent.props as { role?: string; "aria-label"?: string };
  return role === "radiogroup" ? name : findGroupName(parent);
}

/** Opens each page over the app's start; gives what went wrong, and where. */
async function findFaults(pages: Pages, parameters: Record<string, string> = {}) {
  const faults: string[] = [];
  let page = "/";
  jest.spyOn(console, "error").mockImplementation((...message: unknown[]) => {
    faults.push(`${page}: ${message.join(" ")}`);
  });
  renderRouter("./src/app", { initialUrl: "/" });
  jest.useRealTimers(); // The renderer brings false ones.
  const expectText = (text: string | RegExp) =>
    waitFor(() => screen.getAllByText(text)).catch(() => {
      faults.push(`${page}: "${text}" doesn't show.`);
    });

  const [[, firstText] = [page, ""]] = Object.entries(pages);
  await expectText(firstText);
  for (const [address, text] of Object.entries(pages)) {
    page = address;
    const href = address.replace(/\[(\w+)\]/g, (_, name: string) => parameters[name] ?? name);
    act(() => router.push(href as Href));
    await expectText(text);
    const choices = screen.queryAllByRole("radio");
    if (!choices.every(findGroupName)) faults.push(`${page}: A choice has no group with a name.`);
    // Otherwise the next page might be taken for open by a text of this one.
    if (router.canGoBack()) act(() => router.back());
  }
  return faults;
}

test("each route has its line", () => {
  const root = join(__dirname, "../app");
  const addresses = readdirSync(root, { recursive: true, encoding: "utf8" })
    .filter((file) => file.endsWith(".tsx") && !file.endsWith("_layout.tsx"))
    .map((file) => `/${file.replace(/\.tsx$/, "")}`.replace(/\/\([^/]*\)/g, ""))
    .map((address) => address.replace(/\/index$/, "") || "/");
  expect(Object.keys({ ...ACCOUNT_PAGES, ...PAGES }).sort()).toEqual(addresses.sort());
});

test("every page before the sign-in opens on the phone", async () => {
  expect(await findFaults(ACCOUNT_PAGES)).toEqual([]);
}, 120_000);

test("every other page opens on the phone", async () => {
  expect(await findFaults(PAGES, await addRows())).toEqual([]);
}, 120_000);
