/** They are long: a browser gets them only when they are asked for. */
export const loadLicenses = () =>
  import("./licenses").catch((cause: unknown) => {
    // What the loader says of it helps no reader: the page has its own words.
    throw new Error("", { cause });
  });
