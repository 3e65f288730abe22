type Modules = typeof import("./lastAnswer") &
  typeof import("./signOut") &
  typeof import("@testing-library/react-native/pure");

/** Only what is stored outlasts this. */
function startApp() {
  jest.resetModules();
  const load = (name: string) => jest.requireActual<Modules>(name);
  return {
    signOut: () => load("./signOut").signOut(),
    countOf(reader: string, read?: number | null) {
      const useLastCount = load("./lastAnswer").createLastAnswer("count", (stored) =>
        typeof stored === "number" ? stored : null,
      );
      const { renderHook } = load("@testing-library/react-native/pure");
      return renderHook(() => useLastCount(reader, read)).result.current;
    },
  };
}

test("a device also remembers that there was nothing to show, so that nothing is waited for", () => {
  expect(startApp().countOf("ada")).toBeUndefined();
  for (const nothing of [null, 0]) {
    expect(startApp().countOf("ada", nothing)).toBe(nothing);
    const app = startApp();
    expect(app.countOf("ada")).toBe(nothing);
    expect(app.countOf("ben")).toBeUndefined();
  }
});

test("a sign-out forgets what was stored, though no page has asked for it since the start", async () => {
  startApp().countOf("ada", 12);
  await startApp().signOut();
  expect(startApp().countOf("ada")).toBeUndefined();
});
