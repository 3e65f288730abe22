/*
 * Tests the library mostly through its public entry, with memory stores and fake global objects in
 * place of a device. The groups follow a report's path: how it is made and cleaned, how it waits
 * in the queue, and how it is sent or held back. The last two tests install the global handlers on
 * made-up targets and fire the errors by hand.
 */
import {
  type CrashReport,
  createCrashReporter,
  type CrashStorage,
  fingerprintKey,
  parseCrashReport,
  routeFromSegments,
} from ".";
import { createMemoryStorage } from "./storage";

const device = {
  platform: "android",
  appVersion: "1.2",
  buildNumber: "7",
  osVersion: "15",
  deviceModel: null,
};

/**
 * Each call without an argument gets its own memory store, so no test sees the reports of another.
 */
function setUp(storage: CrashStorage = createMemoryStorage()) {
  const reporter = createCrashReporter({ getDevice: () => device, storage });
  // Clears the queue first, so that the one report in it is the new one. Reporting as fatal keeps
  // the cap of ten from stopping a test that makes many.
  const reportOf = (error: unknown): CrashReport => {
    reporter.clearQueued();
    reporter.report(error, { isFatal: true });
    const [report] = reporter.getQueued();
    if (!report) throw new Error("Nothing was reported");
    return report;
  };
  return { reporter, storage, reportOf };
}

function throwIt(read: () => never): unknown {
  try {
    return read();
  } catch (error) {
    return error;
  }
}

describe("a report", () => {
  // Each row holds a label, the thrown value, and the expected name and message. The nameless
  // error has a name of a space and a control character, of which cleaning must leave nothing, so
  // that "Error" steps in.
  test.each([
    ["a text", "boom", "NonError", "boom"],
    ["a number", 7, "NonError", "number thrown: 7"],
    ["an object", { code: 1, why: 2 }, "NonError", "Non-error object thrown (keys: code, why)"],
    ["a nameless error", Object.assign(new Error("x"), { name: " \u0007" }), "Error", "x"],
    [
      "a getter that throws",
      Object.defineProperty({}, "message", {
        get: () =>
          throwIt(() => {
            throw new Error("no");
          }),
      }),
      "NonError",
      "Non-error object thrown",
    ],
  ])("can be made of %s", (_, thrown, name, message) => {
    expect(setUp().reportOf(thrown)).toMatchObject({ error_name: name, message });
  });

  // Pairs of a message and what may be left of it. Some rows guard against cleaning too much:
  // forty equal letters stay where forty mixed characters become a token, and 123456 stays where a
  // phone number goes. The last row must end at the limit of 1000 units, 999 letters and the
  // ellipsis.
  test.each([
    ["see https://x.org/a?token=1#part", "see https://x.org/a?[query]#part"],
    ["mail ada.l@mail.example.com now", "mail [email] now"],
    ["id 123e4567-e89b-12d3-a456-426614174000!", "id [id]!"],
    [`key ${"a1".repeat(20)}`, "key [token]"],
    [`${"a".repeat(40)} stays`, `${"a".repeat(40)} stays`],
    ["call +44 20 7946 0958, 123456", "call +[number], 123456"],
    ["token eyJhbGci.eyJzdWIi.c2ln", "token [token]"],
    ["half \ud83d and\r whole \u{1f4da}", "half \ufffd and whole \u{1f4da}"],
    ["x".repeat(5000), `${"x".repeat(999)}…`],
  ])("doesn't carry what is private in %p", (message, clean) => {
    expect(setUp().reportOf(new Error(message)).message).toBe(clean);
  });

  test("keeps the places in the code, but not the numbers between them", () => {
    // The stack is set by hand, as a real one differs from engine to engine. The long number in
    // the message line must go, while the line and column of the frame must stay.
    const error = new Error("x");
    error.stack = "Error: call 5551234567\n    at load (https://x.org/app.js?v=1:1234567:89)";
    expect(setUp().reportOf(error).stack).toBe(
      "Error: call [number]\n    at load (https://x.org/app.js?v=1:1234567:89)",
    );
  });

  test("says where the reader came from, never with half a character", () => {
    const { reporter, reportOf } = setUp();
    // This route has 401 units, as the book takes two. What is expected has 200, the route limit:
    // the slash, 198 letters and the ellipsis.
    const long = `/${"a".repeat(398)}\u{1f4da}`;
    // Four routes leave three breadcrumbs, because the second "/" repeats the one before it. The
    // third route gains its leading slash and loses its query.
    for (const route of ["/", "/", "book/[workId]?id=5", long]) reporter.recordRoute(route);
    const report = reportOf("boom");
    expect(report.breadcrumbs.map(({ route }) => route)).toEqual([
      "/",
      "/book/[workId]",
      `/${"a".repeat(198)}…`,
    ]);
    expect(report.route).toBe(report.breadcrumbs[2]?.route);
    // Segments in parentheses and "index" are left out; where nothing remains, the slash alone
    // does.
    expect(routeFromSegments(["(tabs)", "(books)", "book", "[workId]", "index"])).toBe(
      "/book/[workId]",
    );
    expect(routeFromSegments(["(tabs)"])).toBe("/");
  });

  test("is read back only when it is whole", () => {
    const report = setUp().reportOf("boom");
    expect(parseCrashReport(JSON.parse(JSON.stringify(report)))).toEqual(report);
    // Each copy breaks one rule: an unknown key, another schema version, a time without its Z, an
    // empty name, and an unknown key within a breadcrumb.
    const broken = [
      { ...report, extra: 1 },
      { ...report, schema_version: 2 },
      { ...report, occurred_at: "2024-01-01T00:00:00" },
      { ...report, error_name: "" },
      { ...report, breadcrumbs: [{ route: "/", at: report.occurred_at, x: 1 }] },
    ];
    expect(broken.map(parseCrashReport)).toEqual(broken.map(() => null));
  });

  test("groups with others of the same fault", () => {
    const { reportOf } = setUp();
    // Both errors get the same stack, whose first frame names load, so only the messages could
    // tell them apart. They differ in a number and a double space, which normalizeMessage evens
    // out.
    const failing = (message: string) =>
      reportOf(Object.assign(new Error(message), { stack: "Error\n  at load (a.js:1:2)" }));
    expect(fingerprintKey(failing("row 12 is  gone"))).toBe("Error|row <n> is gone|load");
    expect(fingerprintKey(failing("row 7 is gone"))).toBe("Error|row <n> is gone|load");
  });
});

describe("the queue", () => {
  test("keeps 20 reports and lets fatal ones go last", () => {
    const { reporter } = setUp();
    // The one report that isn't fatal. The twentieth fatal one makes 21, and this one goes
    // although others are fatal and newer.
    reporter.report("first", {});
    for (let n = 0; n < 20; n++) reporter.report(`fatal ${n}`, { isFatal: true });
    expect(reporter.getQueued().map(({ message }) => message)).toEqual(
      Array.from({ length: 20 }, (_, n) => `fatal ${n}`),
    );
    // Now the new report is the only one that isn't fatal, so enqueue drops it right after adding
    // it. The answer is still true, because storing the queue went well.
    expect(reporter.report("late")).toBe(true);
    expect(reporter.getQueued()).toHaveLength(20);
    expect(reporter.getQueued().some(({ message }) => message === "late")).toBe(false);
  });

  test("takes ten reports a run of what isn't fatal", () => {
    const { reporter } = setUp();
    // The eleventh is refused by the reporter's own count, not by the queue, which has room for
    // 20. A fatal report afterwards isn't held to that count.
    const taken = Array.from({ length: 11 }, () => reporter.report("again"));
    expect(taken.filter(Boolean)).toHaveLength(10);
    expect(reporter.report("crash", { isFatal: true })).toBe(true);
  });

  test("is not written over when it can't be read", () => {
    const { reporter, storage } = setUp();
    reporter.report("waiting");
    const getItem = storage.getItem;
    // Replacing the method on the store reaches the reporter, because its wrapper looks getItem up
    // at each call. The failed read must stop enqueue before it saves, or the waiting report would
    // be lost.
    storage.getItem = () => {
      throw new Error("locked");
    };
    expect(reporter.report("new")).toBe(false);
    storage.getItem = getItem;
    expect(reporter.getQueued().map(({ message }) => message)).toEqual(["waiting"]);
  });

  test("reads damaged content as empty", () => {
    const { reporter, storage } = setUp();
    // The key must match the one in the queue module. With another key the queue would simply be
    // empty, and the test would pass without reading any damaged content.
    storage.setItem("slipwake.queue.v1", "{");
    expect(reporter.getQueued()).toEqual([]);
    expect(reporter.report("new")).toBe(true);
  });
});

describe("sending", () => {
  // The clock is an object, so a test can move the time on under a sender that exists already.
  // create makes a further sender over the same store, which stands for a restart. The timeout
  // runs on real time, hence only 20 ms.
  function setUpSender(send: (reports: CrashReport[]) => Promise<void>, isReady = true) {
    const { reporter, storage } = setUp();
    const clock = { now: 1_000_000 };
    const create = () =>
      reporter.createSender({
        send,
        now: () => clock.now,
        timeoutMs: 20,
        isReady: () => Promise.resolve(isReady),
      });
    return { reporter, storage, clock, create, sender: create() };
  }

  test("uploads what waits, once, and forgets it", async () => {
    const send = jest.fn(() => Promise.resolve());
    const { reporter, sender } = setUpSender(send);
    expect(await sender.flush()).toEqual({ status: "empty" });
    reporter.report("a");
    reporter.report("b");
    // Both calls come before the first upload ends, so they share its promise and its result; send
    // is called once, with both reports in one batch.
    expect(await Promise.all([sender.flush(), sender.flush()])).toEqual([
      { status: "sent", count: 2 },
      { status: "sent", count: 2 },
    ]);
    expect(send).toHaveBeenCalledTimes(1);
    expect(reporter.getQueued()).toEqual([]);
  });

  test("waits longer after each failure, also across a restart", async () => {
    const send = jest.fn(() => Promise.reject(new Error("down")));
    const { reporter, clock, create } = setUpSender(send);
    reporter.report("a");
    const delays: number[] = [];
    for (let failure = 0; failure < 12; failure++) {
      // A new sender each time has no memory of its own, so the growing delays prove that the
      // count of failures comes from the store.
      const result = await create().flush();
      if (result.status !== "failed") throw new Error(result.status);
      delays.push((result.retryAt - clock.now) / 1000);
      expect(await create().flush()).toEqual({ status: "waiting", retryAt: result.retryAt });
      // Moves the clock to exactly retryAt, which is late enough: upload waits only while retryAt
      // is greater than now.
      clock.now = result.retryAt;
    }
    expect(delays.slice(0, 5)).toEqual([30, 60, 120, 240, 480]);
    // The tenth delay is 30 * 2 ** 9 = 15,360 seconds. The eleventh would be 30,720 and is cut to
    // six hours, 21,600 seconds, as is the twelfth.
    expect(delays.slice(-2)).toEqual([21_600, 21_600]);
    expect(reporter.getQueued()).toHaveLength(1);
  });

  test("gives up on an upload that never ends, and asks first whether it may", async () => {
    // This promise never settles, so only the timeout can end the flush.
    const endless = setUpSender(() => new Promise(() => undefined));
    endless.reporter.report("a");
    expect(await endless.sender.flush()).toMatchObject({ status: "failed" });

    const signedOut = setUpSender(() => Promise.resolve(), false);
    signedOut.reporter.report("a");
    expect(await signedOut.sender.flush()).toEqual({ status: "not-ready" });
  });
});

test("a browser's uncaught errors are reported, whatever hooks the bundle brings along", () => {
  // An empty version must arrive as null, since the schema takes null or at least one character.
  const getDevice = () => ({ ...device, platform: "web", osVersion: "" });
  const reporter = createCrashReporter({ getDevice, storage: createMemoryStorage() });
  const listeners: Record<string, (event: object) => void> = {};
  reporter.installGlobalHandlers({
    document: {},
    ErrorUtils: { getGlobalHandler: jest.fn(), setGlobalHandler: jest.fn() },
    // Keeps the listeners by event type, so that the test can call them as a browser would.
    addEventListener: (type: string, listener: () => void) => (listeners[type] = listener),
  });

  listeners.error?.({ error: new Error("boom") });
  listeners.error?.({ message: "Script error." });
  listeners.unhandledrejection?.({ reason: new Error("lost") });
  // The list must match in length too, so a listener that was never added, which ?. passes over in
  // silence, still fails the test.
  expect(reporter.getQueued()).toMatchObject([
    { source: "global", message: "boom", os_version: null },
    { source: "global", message: "Script error." },
    { source: "promise", message: "lost" },
  ]);
});

test("uncaught errors are reported and then handled as before", () => {
  const { reporter } = setUp();
  const previous = jest.fn();
  let handler: (error: unknown, isFatal?: boolean) => void = previous;
  const target = {
    __DEV__: true,
    ErrorUtils: {
      getGlobalHandler: () => previous,
      // Stores the handler that gets installed, so that calling handler below goes through the
      // library first.
      setGlobalHandler: (next: typeof handler) => (handler = next),
    },
  };
  const status = reporter.installGlobalHandlers(target);
  expect(status).toEqual({ errorHandler: true, promiseRejections: false });
  // A second reporter on the same target must get the very same status object, not just an equal
  // one.
  expect(setUp().reporter.installGlobalHandlers(target)).toBe(status);

  const error = new Error("boom");
  handler(error, true);
  // The earlier handler must still get the same error and the same fatal flag.
  expect(previous).toHaveBeenCalledWith(error, true);
  expect(reporter.getQueued()).toMatchObject([{ source: "global", is_fatal: true }]);
});
