import { addReader, signInAs, sql } from "../../local/testing/readers";
import {
  getCrashGroups,
  getCrashReports,
  getOpenCrashGroupCount,
  setCrashGroupStatus,
} from "./crashGroups";
import { type CrashReport, createCrashReporter, fingerprintKey } from "./slipwake";
import { createMemoryStorage } from "./slipwake/storage";

/** What the action is refused with, or "done". */
function outcomeOf(action: Promise<unknown>): Promise<string> {
  return action.then(
    () => "done",
    (error: Error) => error.message,
  );
}

describe("crash reports", () => {
  const device = {
    platform: "web",
    appVersion: "1.0",
    buildNumber: null,
    osVersion: null,
    deviceModel: null,
  };

  function makeReport(message: string): CrashReport {
    const reporter = createCrashReporter({
      getDevice: () => device,
      storage: createMemoryStorage(),
    });
    reporter.recordRoute("/stats");
    reporter.report(Object.assign(new Error(message), { stack: "Error\n    at load (a.js:1:2)" }));
    const [report] = reporter.getQueued();
    if (!report) throw new Error("Nothing was reported");
    return report;
  }

  test("are grouped by fault; one that is damaged costs only itself", async () => {
    const [reader, admin] = [await addReader(), await addReader({ isAdmin: true })];
    const fault = `fault of ${reader.username.replace(/\d/g, "x")}`;
    const [first, second] = [makeReport(`${fault} 1`), makeReport(`${fault}  27`)];
    const send = (reports: unknown) =>
      reader.client.rpc("report_app_errors", { p_reports: reports });

    const broken = [{ ...first, id: "x" }, { ...first, extra: 1 }, null, "?"];
    expect((await send([...broken, first, second, first])).error).toBeNull();
    expect((await send([first])).error).toBeNull();

    await signInAs(admin);
    const openCount = await getOpenCrashGroupCount();
    const group = (await getCrashGroups("open")).find(({ message }) => message?.includes(fault));
    if (!group) throw new Error("The group isn't listed");
    expect(group).toMatchObject({ reportCount: 2, topFrame: "load", latestAppVersion: "1.0" });
    const [stored] = await sql<{ fingerprint: string }>(
      "select fingerprint from public.app_error_groups where id = $1",
      [group.id],
    );
    expect(stored?.fingerprint).toBe(fingerprintKey(first));
    expect(await getCrashReports(group.id)).toMatchObject([
      { id: second.id, platform: "web", reporter: { username: reader.username } },
      { id: first.id, breadcrumbs: [{ route: "/stats" }] },
    ]);

    await setCrashGroupStatus(group.id, "resolved");
    expect(await getOpenCrashGroupCount()).toBe(openCount - 1);
    await send([makeReport(`${fault} 3`)]);
    expect(await getOpenCrashGroupCount()).toBe(openCount);

    // Whatever is thrown that is no error has no stack.
    await send([{ ...makeReport(`${fault} as a text`), stack: null }]);
    expect(await getOpenCrashGroupCount()).toBe(openCount + 1);

    await signInAs(reader);
    expect(await getCrashGroups("open")).toEqual([]);
    expect(await outcomeOf(setCrashGroupStatus(group.id, "ignored"))).toBe(
      "Not allowed to change this crash report.",
    );
  });
});
