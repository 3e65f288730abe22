/** The stay of a signed-in reader on this phone; null once they are leaving. */
let visit: object | null = {};

export function beginVisit(): void {
  visit ??= {};
}

export function endVisit(): void {
  visit = null;
}

/**
 * Tells work whether its reader is still here. Asked before each step that lasts, so that nothing which
 * was under way at a sign-out puts back what the sign-out takes away.
 */
export function joinVisit(): () => boolean {
  const joined = visit;
  return () => joined !== null && joined === visit;
}
