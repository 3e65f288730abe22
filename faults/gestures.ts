import type { FileChooser, Locator, Page } from "@playwright/test";

/** One thing that a reader does with one control. */
export interface Gesture {
  find: (page: Page) => Locator;
  act: (control: Locator, page: Page) => Promise<void>;
  /** What stands in the field afterwards. */
  typed?: string;
  /** The same, but with a slip in it. */
  slip?: Gesture;
}

const PRESSED = ["radio", "tab", "link", "menuitem", "checkbox", "switch"] as const;

/** A text is the whole name. */
function findControl(page: Page, name: string | RegExp): Locator {
  const options = { name, exact: true };
  return onlyShown(
    PRESSED.reduce(
      (found, role) => found.or(page.getByRole(role, options)),
      page.getByRole("button", options),
    ),
  );
}

/** A control, a text or a picture. */
export function findShown(page: Page, name: string | RegExp): Locator {
  const options = { name, exact: true };
  return onlyShown(
    findControl(page, name)
      .or(page.getByRole("img", options))
      .or(page.getByText(name, { exact: true })),
  );
}

/** Pages lower in the stack stay in the document, out of sight. */
function onlyShown(found: Locator): Locator {
  return found.filter({ visible: true }).first();
}

export function press(name: string | RegExp): Gesture {
  return { find: (page) => findControl(page, name), act: (button) => button.click() };
}

/** Presses the button of a dialog, where the page below has one of the same name. */
export function confirm(name: string): Gesture {
  return {
    find: (page) => onlyShown(page.getByRole("dialog").getByRole("button", { name, exact: true })),
    act: (button) => button.click(),
  };
}

/** Presses what is not chosen yet. */
export function choose(name: string | RegExp): Gesture {
  return {
    find: (page) => findControl(page, name),
    act: async (button) => {
      const states = ["aria-checked", "aria-selected", "aria-pressed"];
      const values = await Promise.all(states.map((state) => button.getAttribute(state)));
      if (!values.includes("true")) await button.click();
    },
  };
}

export function type(label: string, text: string): Gesture {
  return {
    find: (page) => onlyShown(page.getByLabel(label, { exact: true })),
    act: (field) => field.fill(text),
    typed: text,
  };
}

/** Types words of the reader's own, which they may correct later. */
export function write(label: string, text: string): Gesture {
  return { ...type(label, text), slip: type(label, `${text}${text.at(-1)}`) };
}

/** Presses the button that opens a calendar, and picks this day. */
export function chooseDay(name: string, day: string): Gesture {
  return {
    find: (page) => findControl(page, name),
    act: async (button, page) => {
      await button.click();
      await page.locator("input[type=date]").fill(day);
    },
  };
}

/** Presses the button that asks for a file, and gives it this one. */
export function chooseFile(name: string, file: Parameters<FileChooser["setFiles"]>[0]): Gesture {
  return {
    find: (page) => findControl(page, name),
    act: async (button, page) => {
      const [chooser] = await Promise.all([page.waitForEvent("filechooser"), button.click()]);
      await chooser.setFiles(file);
      // A photo is made smaller first. Its control may then have another name.
      await page
        .locator("[aria-busy=true]")
        .filter({ visible: true })
        .first()
        .waitFor({ state: "hidden" });
    },
  };
}
