import { deviceStore } from "./deviceStore";
import { createSetting } from "./store";

const realStore = localStorage;

function replaceStore(get: () => Partial<Storage>): void {
  Object.defineProperty(globalThis, "localStorage", { configurable: true, get });
}

afterEach(() => replaceStore(() => realStore));

test("a store that can't be named leaves the defaults, and choices last until the app closes", () => {
  replaceStore(() => {
    throw new Error("Access is denied for this document.");
  });
  const theme = createSetting("theme", (stored) => stored, "light");
  expect(theme.get()).toBe("light");

  theme.set("dark");
  expect(createSetting("theme", (stored) => stored, "light").get()).toBe("dark");
  deviceStore.removeItem("theme");
  expect(deviceStore.getItem("theme")).toBeNull();
});

test("a full store still gives back what was there, and the newest choice", () => {
  deviceStore.setItem("size", "small");
  const full = () => {
    throw new Error("The quota has been exceeded.");
  };
  replaceStore(() => ({ ...realStore, setItem: full, removeItem: full }));

  expect(deviceStore.getItem("size")).toBe("small");
  deviceStore.setItem("size", "large");
  expect(deviceStore.getItem("size")).toBe("large");
  deviceStore.removeItem("size");
  expect(deviceStore.getItem("size")).toBeNull();
});
