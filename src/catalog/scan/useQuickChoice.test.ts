import { act, renderHook } from "@testing-library/react-native";

import { useQuickChoice } from "./useQuickChoice";

test("a failed choice gives way to the saved one, but never to undo a newer choice", async () => {
  const endings: ((error?: Error) => void)[] = [];
  const save = () =>
    new Promise<void>((resolve, reject) => {
      endings.push((error) => (error ? reject(error) : resolve()));
    });
  const onError = jest.fn();
  const { result } = renderHook(() => useQuickChoice("not started", save, onError));
  const choose = (value: string) => act(async () => result.current[1](value));
  const end = (index: number, error?: Error) => act(async () => endings[index]?.(error));

  await choose("reading");
  await choose("finished");
  expect(endings).toHaveLength(1);
  await end(0, new Error("Try later."));
  expect(result.current[0]).toBe("finished");
  expect(onError).toHaveBeenLastCalledWith("Try later.");

  await end(1, new Error("Still not."));
  expect(result.current[0]).toBe("not started");
});
