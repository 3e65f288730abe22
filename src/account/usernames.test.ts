import { isValidUsername, parseSignInIdentifier } from "./usernames";

test.each([
  ["abc", true],
  ["a.b-c_d9", true],
  ["a".repeat(30), true],
  ["ab", false],
  ["a".repeat(31), false],
  ["a..b", false],
  ["-abc", false],
  ["abc.", false],
  ["Abc", false],
  ["a bc", false],
  ["zoë", false],
])("username %p: %p", (username, isValid) => expect(isValidUsername(username)).toBe(isValid));

test.each([
  [" Ada@Example.com ", { kind: "email", email: "Ada@Example.com" }],
  ["@ada@example.com", { kind: "email", email: "@ada@example.com" }],
  [" @ Ada.L ", { kind: "username", username: "ada.l" }],
  ["", { kind: "invalid" }],
  ["@ab", { kind: "invalid" }],
  ["ada l", { kind: "invalid" }],
])("signing in as %p", (typedText, identifier) =>
  expect(parseSignInIdentifier(typedText)).toEqual(identifier),
);
