/** Names one visit to a form: a save that is sent again under the same key happens once. */
export function makeRequestKey(): string {
  return `${Date.now().toString(36)}-${Math.random().toString(36).slice(2)}`;
}
