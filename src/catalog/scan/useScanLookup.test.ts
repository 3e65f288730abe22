import { act, renderHook } from "@testing-library/react-native";

import { findCatalogBookByIsbn, lookUpMissingBook } from "../missingBooks";
import { lookUpIsbn } from "../openLibrary";
import { useScanLookup } from "./useScanLookup";

jest.mock("../missingBooks", () => ({
  findCatalogBookByIsbn: jest.fn(),
  lookUpMissingBook: jest.fn(),
}));
jest.mock("../openLibrary", () => ({ lookUpIsbn: jest.fn() }));

const findCatalogBook = jest.mocked(findCatalogBookByIsbn);
const askOpenLibrary = jest.mocked(lookUpIsbn);
const askService = jest.mocked(lookUpMissingBook);

const EMMA = "9780141439587";
const DUNE = "9780441172719";
const previewOf = (isbn: string) => ({
  isbn,
  title: isbn,
  authors: [],
  publisher: null,
  year: null,
  coverUrl: null,
  openLibraryEditionId: "OL1M",
});

beforeEach(() => {
  jest.useFakeTimers();
  findCatalogBook.mockReset().mockResolvedValue(null);
  askOpenLibrary.mockReset().mockImplementation(async (isbn) => previewOf(isbn));
});
afterEach(() => jest.useRealTimers());

const pass = (ms: number) => act(() => jest.advanceTimersByTimeAsync(ms));
const start = (text: string) =>
  renderHook((typed: string) => useScanLookup(typed), { initialProps: text });

test.each([
  ["", "empty"],
  ["novel", "empty"],
  ["x", "incomplete"],
  ["97801414395", "incomplete"],
  ["9780141439", "incomplete"],
  ["0141439581", "invalid"],
  ["9780141439588", "invalid"],
  ["0-14-143958-0", "loading"],
])("the text %p is %s", (text, status) => {
  expect(start(text).result.current.state.status).toBe(status);
});

test("only the newest ISBN is looked up, and a late answer for another is dropped", async () => {
  const { result, rerender } = start(EMMA);
  await pass(200);
  rerender(DUNE);
  await pass(299);
  expect(findCatalogBook).not.toHaveBeenCalled();

  let answerLate: (preview: ReturnType<typeof previewOf>) => void = () => undefined;
  askOpenLibrary.mockReturnValueOnce(new Promise((resolve) => (answerLate = resolve)));
  await pass(1);
  expect(findCatalogBook.mock.calls).toEqual([[DUNE]]);
  rerender(EMMA);
  expect(askOpenLibrary.mock.calls[0]?.[1]?.aborted).toBe(true);
  await pass(300);
  await act(async () => answerLate(previewOf(DUNE)));
  expect(result.current.state).toMatchObject({ status: "done", result: { isbn: EMMA } });
});

test("a match that is turned down is followed by the missing-book service's answer", async () => {
  const { result } = start(EMMA);
  await pass(300);
  askService.mockRejectedValueOnce(new Error("Busy"));
  act(() => result.current.rejectOpenLibrary());
  expect(result.current.state).toMatchObject({ status: "loading", step: "after_rejection" });
  await pass(0);
  expect(askService).toHaveBeenCalledWith(EMMA, "OL1M");
  expect(result.current.state).toMatchObject({ status: "error", isbn: EMMA });
});
