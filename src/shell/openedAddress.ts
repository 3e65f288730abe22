// A phone opens the app without an address.
export {};
