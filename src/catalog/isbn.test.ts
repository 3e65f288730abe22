import { classifyBarcode, findIsbnInText, isValidIsbn, toIsbn10, toIsbn13 } from "./isbn";

test.each([
  ["0-306-40615-2", "9780306406157", "0306406152"],
  ["080442957x", "9780804429573", "080442957X"],
  ["ISBN-13: 978-0-306-40615-7", "9780306406157", "0306406152"],
  ["979 10 90636 07 1", "9791090636071", null],
])("%s is %s and %s", (text, isbn13, isbn10) => {
  expect(toIsbn13(text)).toBe(isbn13);
  expect(toIsbn10(text)).toBe(isbn10);
});

test.each(["0306406153", "9770306406157", "03064061520", "X306406152", "978030640615X", ""])(
  "%p is no ISBN",
  (text) => {
    expect(isValidIsbn(text)).toBe(false);
    expect(toIsbn13(text)).toBeNull();
  },
);

test.each([
  ["0306406152", { kind: "isbn", isbn: "0306406152" }],
  ["012345678905", { kind: "upc" }],
  ["0012345678905", { kind: "upc" }],
  ["1912345678901", { kind: "secondary" }],
  ["12345670", { kind: "other" }],
])("the barcode %s is %p", (value, barcode) => {
  expect(classifyBarcode(value)).toEqual(barcode);
});

test.each([
  ["misread letters", ["lSBN 978-O-306-4O615-7"], "9780306406157"],
  ["more digits behind it", ["ISBN-13: 9780306406157 90000"], "9780306406157"],
  ["a label on the line above", ["ISBN", "0 306 40615 2"], "0306406152"],
  ["a long run of digits", ["12349780306406157888"], "9780306406157"],
  ["groups without a label", ["Printed 1994", "0 306 40615 2"], "0306406152"],
  ["nothing", ["Printed in 1994", "Call 555 1234"], null],
])("finds an ISBN in recognised text: %s", (_, lines, isbn) => {
  expect(findIsbnInText(lines)).toBe(isbn);
});
