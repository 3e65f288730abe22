/** What Windows-1252 has from 0x80 to 0x9f; the five places without a character stay as they are. */
const WINDOWS_1252 = "€\x81‚ƒ„…†‡ˆ‰Š‹Œ\x8dŽ\x8f\x90‘’“”•–—˜™š›œ\x9džŸ";

/** The text of a file in UTF-8 or UTF-16, or as spreadsheets on Windows save it. Phones only decode UTF-8. */
export function decodeText(file: ArrayBuffer): string {
  const bytes = new Uint8Array(file);
  const view = new DataView(file);
  const mark = bytes.length > 1 ? view.getUint16(0) : 0;
  if (mark === 0xfeff || mark === 0xfffe) {
    const isLittleEndian = mark === 0xfffe;
    return toText(bytes.length >> 1, (place) => view.getUint16(2 * place, isLittleEndian));
  }

  const text = new TextDecoder().decode(bytes);
  return isUtf8(text)
    ? text
    : toText(bytes.length, (place) => {
        const byte = bytes[place] ?? 0;
        return WINDOWS_1252.charCodeAt(byte - 0x80) || byte;
      });
}

/** A single damaged character doesn't make it another encoding. */
function isUtf8(text: string): boolean {
  if (!text.includes("\ufffd")) return true;
  let balance = 0;
  for (let place = 0; place < text.length; place++) {
    const code = text.charCodeAt(place);
    if (code > 0x7f) balance += code === 0xfffd ? -1 : 1;
  }
  return balance >= 0;
}

const PIECE_LENGTH = 4096;

function toText(length: number, codeAt: (place: number) => number): string {
  const pieces: string[] = [];
  for (let start = 0; start < length; start += PIECE_LENGTH) {
    const size = Math.min(PIECE_LENGTH, length - start);
    pieces.push(
      String.fromCharCode(...Array.from({ length: size }, (_, at) => codeAt(start + at))),
    );
  }
  return pieces.join("");
}
