export const LONG_WORD = "Donaudampfschifffahrtsgesellschaftskapitänswitwe";
export const LONG_TITLE =
  "The Life and Strange Surprising Adventures of Robinson Crusoe, of York, Mariner";
export const PARAGRAPH =
  "He had been eight years upon a project for extracting sunbeams out of cucumbers, which were " +
  "to be put in phials hermetically sealed, and let out to warm the air in raw inclement summers. " +
  "He told me, he did not doubt, that, in eight years more, he should be able to supply the " +
  "governor's gardens with sunshine, at a reasonable rate.";

/** A picture that needs no network. */
export function drawCover(color: string, ratio = 1.5): string {
  const height = 200 * ratio;
  const svg =
    `<svg xmlns="http://www.w3.org/2000/svg" width="200" height="${height}">` +
    `<rect width="200" height="${height}" fill="${color}"/>` +
    `<path d="M24 40h152M24 52h100" stroke="#fff" stroke-width="5" opacity=".8"/>` +
    `<circle cx="100" cy="${height * 0.62}" r="46" fill="#fff" opacity=".25"/></svg>`;
  return `data:image/svg+xml,${encodeURIComponent(svg)}`;
}
