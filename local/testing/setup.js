// Before the modules of a test are loaded: the app's client reads its address when it is made.
const ports = (process.env.LOCAL_TEST_PORTS ?? "").split(",");
const port = ports[Number(process.env.JEST_WORKER_ID) - 1];

const backendUrl = `http://127.0.0.1:${port}`;
process.env.EXPO_PUBLIC_SUPABASE_URL = backendUrl;
process.env.EXPO_PUBLIC_SUPABASE_PUBLISHABLE_KEY = "sb_publishable_quillmere_local";
process.env.EXPO_PUBLIC_OPEN_LIBRARY_URL = `${backendUrl}/local/open-library`;
process.env.EXPO_PUBLIC_OPEN_LIBRARY_COVERS_URL = `${backendUrl}/local/open-library`;

require("../webSocket");

// The client leaves time limits and heartbeats behind that would hold up the end of a run.
const startTimer = globalThis.setTimeout;
globalThis.setTimeout = (run, delay, ...values) => {
  const timer = startTimer(run, delay, ...values);
  if (delay >= 5000) timer.unref();
  return timer;
};

// What phones lack, so that a call of it fails here already. Look here again when `hermes-compiler`, which
// has the version of their script engine, changes. Node's own are left to a test for browsers:
// `runInThisContext("Intl.ListFormat")`. Phones have no `crypto`, no `Buffer` and no `throwIfAborted`
// either, but what stands in for their cipher, sockets and `fetch` needs them here.
const missingOnPhones = [
  [Array.prototype, "toSorted"],
  [Intl, "DisplayNames", "ListFormat", "Locale", "PluralRules", "RelativeTimeFormat", "Segmenter"],
  [Intl, "supportedValuesOf"],
  [Intl.DateTimeFormat.prototype, "formatRange", "formatRangeToParts"],
  [Intl.NumberFormat.prototype, "formatRange", "formatRangeToParts"],
  [globalThis, "BroadcastChannel", "CompressionStream", "DecompressionStream", "MessageChannel"],
  [globalThis, "Atomics", "SharedArrayBuffer", "WebAssembly"],
];
for (const [owner, ...names] of missingOnPhones) {
  for (const name of names) delete owner[name];
}
