import { act, fireEvent, render, screen, waitFor } from "@testing-library/react-native";

import { signOut } from "@/account/signOut";

import { loseRequests } from "../../../local/testing/network";
import { addReader, signInAs } from "../../../local/testing/readers";
import { addWork, insert } from "../../../supabase/tests/rows";
import { ExportScreen } from "./ExportScreen";
import { shareTextFile } from "./shareTextFile";

const mockFiles = new Map<string, string[]>();
const mockShare = jest.fn<Promise<void>, [uri: string, options: object]>();
let mockCanShare = true;

jest.mock("expo-sharing", () => ({
  isAvailableAsync: () => Promise.resolve(mockCanShare),
  shareAsync: (...share: Parameters<typeof mockShare>) => mockShare(...share),
}));
jest.mock("expo-file-system", () => ({
  Paths: { cache: "cache" },
  File: class {
    uri: string;
    constructor(folder: string, name: string) {
      this.uri = `${folder}/${name}`;
    }
    create() {
      mockFiles.set(this.uri, []);
    }
    write(text: string, { append }: { append: boolean }) {
      mockFiles.set(this.uri, [...(append ? (mockFiles.get(this.uri) ?? []) : []), text]);
    }
  },
}));

beforeEach(() => {
  mockCanShare = true;
  mockFiles.clear();
  mockShare.mockReset().mockResolvedValue();
});

const press = (name: string) => fireEvent.press(screen.getByRole("button", { name }));
const getFile = () => [...mockFiles.values()].flat().join("");

async function signInWithBook() {
  const reader = await addReader();
  const work = await addWork({ title: "Emma" });
  await insert("wishlist_items", { user_id: reader.id, work_id: work.id });
  await signInAs(reader);
}

test("the file is shared once, also when its page was left meanwhile", async () => {
  await signInWithBook();
  let closeSheet = () => {};
  mockShare.mockReturnValue(new Promise((resolve) => (closeSheet = resolve)));

  const { unmount } = render(<ExportScreen />);
  press("Export for other apps");
  expect(screen.getByText("Gathering 0 items…")).toBeTruthy();
  unmount();

  render(<ExportScreen />);
  expect(screen.getByRole("button", { name: "Export everything" })).toBeDisabled();
  press("Export for other apps");
  expect(await screen.findByText("Gathering 2 items…")).toBeTruthy();
  await waitFor(() => expect(mockShare).toHaveBeenCalled());
  closeSheet();
  expect(await screen.findByText(/^quillmere-goodreads-.*\.csv is ready\.$/)).toBeTruthy();
  expect(mockShare.mock.calls).toEqual([
    [[...mockFiles.keys()][0], expect.objectContaining({ mimeType: "text/csv" })],
  ]);
  expect(getFile()).toContain('"Emma"');
});

test("a page that can't be read ends the export, and the next one begins anew", async () => {
  await signInWithBook();
  const fetch = loseRequests('"lists"'); // The last page.
  render(<ExportScreen />);
  press("Export everything");
  expect(await screen.findByText("Couldn't gather your data. Please try again.")).toBeTruthy();
  expect(mockFiles.size).toBe(0);

  fetch.mockRestore();
  mockCanShare = false;
  press("Export everything");
  expect(await screen.findByText("This device can't share files.")).toBeTruthy();
  expect(mockFiles.size).toBe(0);

  mockCanShare = true;
  press("Export everything");
  expect(await screen.findByText(/\.json is ready\.$/)).toBeTruthy();
  expect(JSON.parse(getFile())).toMatchObject({ books: [{ title: "Emma" }] });
});

jest.setTimeout(30_000);

test("nobody gets the file of a reader who signed out meanwhile", async () => {
  await signInWithBook();
  const next = await addReader();
  render(<ExportScreen />);
  press("Export everything");
  await act(signOut);
  await signInAs(next);
  expect(await screen.findByRole("button", { name: "Export everything" })).toBeEnabled();
  press("Export everything");
  expect(await screen.findByText(/\.json is ready\.$/)).toBeTruthy();
  expect(mockShare).toHaveBeenCalledTimes(1);
  expect(JSON.parse(getFile())).toMatchObject({ profile: { username: next.username }, books: [] });
});

test("a long text is written in slices, and no character is cut", async () => {
  const text = `${"a".repeat(262_143)}🦉${"b".repeat(300_000)}`;
  await shareTextFile("long.txt", text, "text/plain");
  const slices = mockFiles.get("cache/long.txt") ?? [];
  expect(slices.map(({ length }) => length)).toEqual([262_143, 262_144, 37_858]);
  expect(slices.join("")).toBe(text);
});
