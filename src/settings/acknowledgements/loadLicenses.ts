/** They are long: a phone reads them only when they are asked for. */
export const loadLicenses = async () =>
  // eslint-disable-next-line @typescript-eslint/no-require-imports
  require("./licenses") as typeof import("./licenses");
