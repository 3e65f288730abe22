import { createSaver } from "./saver";

/** A backend that answers each save when the test says so. */
function makeBackend() {
  const sent: number[] = [];
  const accepted: number[] = [];
  const answers: ((isAccepted: boolean) => void)[] = [];
  const save = createSaver(async (value: number) => {
    sent.push(value);
    const isAccepted = await new Promise<boolean>((resolve) => answers.push(resolve));
    if (!isAccepted) throw new Error(`${value} refused`);
    accepted.push(value);
  });
  return { sent, accepted, save, answer: (isAccepted: boolean) => answers.shift()?.(isAccepted) };
}

const settle = () => new Promise((resolve) => setTimeout(resolve));

test("one save runs at a time, and of what waits only the newest goes next", async () => {
  const { sent, accepted, save, answer } = makeBackend();
  const saves = [save(1), save(2), save(3)];
  expect(sent).toEqual([1]);
  answer(false);
  await settle();
  expect(sent).toEqual([1, 3]);
  answer(true);
  await Promise.all(saves);
  expect(accepted).toEqual([3]);
});

test("a failure of the last save reaches every caller, who know what was taken before", async () => {
  const { accepted, save, answer } = makeBackend();
  const saves = [save(1), save(2)];
  answer(true);
  await settle();
  answer(false);
  const results = await Promise.allSettled(saves);
  expect(results.map(({ status }) => status)).toEqual(["rejected", "rejected"]);
  expect(accepted).toEqual([1]);
});

test("a value chosen in the moment when a save ends is saved too", async () => {
  for (let steps = 1; steps <= 8; steps += 1) {
    const sent: string[] = [];
    const save = createSaver(async (value: string) => void sent.push(value));
    void save("first");
    for (let step = 0; step < steps; step += 1) await Promise.resolve();
    await save("second");
    expect(sent).toEqual(["first", "second"]);
  }
});

test("a save that fails at once doesn't end the saving", async () => {
  const save = createSaver((value: string) => {
    if (value === "first") throw new Error("refused");
    return Promise.resolve();
  });
  await expect(save("first")).rejects.toThrow("refused");
  await save("second");
});
