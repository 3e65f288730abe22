import { createPreloader } from "./preloader";

test("what was loaded ahead is handed out once, to the page it was meant for", async () => {
  let now = 0;
  const load = jest.fn(async (id: string) => `page ${id}`);
  const preloads = createPreloader(load, 1000, () => now);

  preloads.preload("a");
  preloads.preload("a");
  expect(load).toHaveBeenCalledTimes(1);
  preloads.expect("a");
  expect(await preloads.take("a")).toBe("page a");
  expect(preloads.take("a")).toBeNull();

  preloads.preload("b");
  expect(preloads.take("b")).toBeNull(); // opened from elsewhere

  preloads.preload("c");
  now = 1000;
  preloads.expect("c");
  expect(preloads.take("c")).toBeNull(); // too old
});
