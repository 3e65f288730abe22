import { act, renderHook, waitFor } from "@testing-library/react-native";

import { createBus } from "@/backend/events";

import { useBadgeCount } from "./useBadgeCount";

test("a badge counts again on news, outlives a failure and belongs to one reader", async () => {
  const news = createBus();
  const read = jest.fn<Promise<number>, []>();
  const counter = { read, everyMs: 60_000, changes: [news.subscribe] };
  read.mockResolvedValueOnce(3);

  const { result, rerender, unmount } = renderHook(
    ({ userId }: { userId: string | null }) => useBadgeCount(counter, userId),
    { initialProps: { userId: "ada" as string | null } },
  );
  await waitFor(() => expect(result.current).toBe(3));

  read.mockRejectedValueOnce(new Error("No connection"));
  await act(async () => news.notify());
  expect(result.current).toBe(3);
  read.mockResolvedValueOnce(4);
  await act(async () => news.notify());
  expect(result.current).toBe(4);

  // The late answer to ada's last question doesn't become ben's count.
  let answerAda = (_count: number) => {};
  read.mockReturnValueOnce(new Promise((resolve) => (answerAda = resolve)));
  await act(async () => news.notify());
  read.mockReturnValueOnce(new Promise(() => {}));
  rerender({ userId: "ben" });
  await act(async () => answerAda(5));
  expect(result.current).toBe(0);

  unmount();
  news.notify();
  expect(read).toHaveBeenCalledTimes(5);
});
