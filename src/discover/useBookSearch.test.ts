import { renderHook, waitFor } from "@testing-library/react-native";

import { addReader, signInAs } from "../../local/testing/readers";
import { useBookSearch } from "./useBookSearch";

const send = globalThis.fetch;
afterEach(() => jest.restoreAllMocks());

test("typing asks once for each pause, and a late answer to an older query changes nothing", async () => {
  await signInAs(await addReader());
  const asked: string[] = [];
  const lateAnswers: (() => void)[] = [];
  jest.spyOn(globalThis, "fetch").mockImplementation(async (address, init) => {
    const query = /search\.json\?q=([^&]+)/.exec(String(address))?.[1];
    if (!query) return send(address, init);
    asked.push(query);
    // Without its signal: a service may answer although nobody waits any more.
    const response = await send(address);
    if (query === "piranesi*") await new Promise<void>((resolve) => lateAnswers.push(resolve));
    return response;
  });

  const { result, rerender } = renderHook(({ query }: { query: string }) => useBookSearch(query), {
    initialProps: { query: "pira" },
  });
  rerender({ query: "piranesi" });
  await waitFor(() => expect(asked).toEqual(["piranesi*"]));

  for (const query of ["d", "du", "dune"]) rerender({ query });
  const titles = () => result.current.result?.openLibrary?.map((book) => book.title);
  await waitFor(() => expect(titles()).toEqual(["Dune"]));
  lateAnswers.forEach((answer) => answer());
  await new Promise((resolve) => setTimeout(resolve, 50));

  expect(asked).toEqual(["piranesi*", "dune*"]);
  expect(result.current.result).toMatchObject({
    query: "dune",
    catalog: [],
    isOpenLibraryDown: false,
  });
  expect(titles()).toEqual(["Dune"]);
});
