import {
  lookUpAfterRejection,
  lookUpScannedIsbn,
  type ScanLookupServices,
  type ScanLookupStep,
} from "./scanLookup";

const isbn = "9780141439587";
const preview = {
  isbn,
  title: "Emma",
  authors: ["Jane Austen"],
  publisher: null,
  year: null,
  coverUrl: null,
};
const match = { workId: "w", editionId: "e", format: null, preview };
const olPreview = { ...preview, openLibraryWorkKey: "/works/OL1W" };

function answering(answers: Partial<ScanLookupServices> = {}) {
  const services = {
    findCatalogBook: jest.fn().mockResolvedValue(null),
    lookUpOpenLibrary: jest.fn().mockResolvedValue(null),
    lookUpMissingBook: jest.fn().mockResolvedValue({ status: "not_found" }),
    shelfForWork: jest.fn().mockResolvedValue("owned"),
    shelfForOpenLibraryWork: jest.fn().mockResolvedValue("saved"),
  };
  return Object.assign(services, answers);
}

test.each<[string, Partial<ScanLookupServices>, object, ScanLookupStep[]]>([
  ["the catalog", { findCatalogBook: async () => match }, { kind: "catalog", shelf: "owned" }, []],
  [
    "Open Library",
    { lookUpOpenLibrary: async () => olPreview },
    { kind: "open_library", shelf: "saved" },
    [],
  ],
  [
    "Open Library, its shelf unread",
    {
      lookUpOpenLibrary: async () => olPreview,
      shelfForOpenLibraryWork: () => Promise.reject(new Error("Not signed in")),
    },
    { kind: "open_library", shelf: null },
    [],
  ],
  [
    "the missing-book service",
    { lookUpMissingBook: async () => ({ status: "found", preview }) },
    { kind: "isbndb", preview },
    ["missing_from_open_library"],
  ],
  [
    "the catalog after all, but nothing there",
    { lookUpMissingBook: async () => ({ status: "catalog" }) },
    { kind: "not_found" },
    ["missing_from_open_library"],
  ],
  ["nobody", {}, { kind: "not_found" }, ["missing_from_open_library"]],
])("a book known to %s", async (_source, answers, result, expectedSteps) => {
  const steps: ScanLookupStep[] = [];
  const { signal } = new AbortController();
  const found = await lookUpScannedIsbn(isbn, answering(answers), signal, (step) => {
    steps.push(step);
  });
  expect(found).toMatchObject({ isbn, ...result });
  expect(steps).toEqual(expectedSteps);
});

test("a dropped look-up asks nobody else", async () => {
  const controller = new AbortController();
  const services = answering({
    async findCatalogBook() {
      controller.abort();
      return null;
    },
  });
  await expect(lookUpScannedIsbn(isbn, services, controller.signal)).rejects.toThrow();
  expect(services.lookUpOpenLibrary).not.toHaveBeenCalled();
});

test("after a rejection only the missing-book service is asked, and told which edition was wrong", async () => {
  const services = answering();
  const result = await lookUpAfterRejection(isbn, "OL1M", services);
  expect(result).toEqual({ kind: "not_found", isbn });
  expect(services.lookUpMissingBook).toHaveBeenCalledWith(isbn, "OL1M");
  expect(services.findCatalogBook).not.toHaveBeenCalled();
});
