// Before the modules of a test are loaded: the app's client reads its address when it is made.
const ports = (process.env.LOCAL_TEST_PORTS ?? "").split(",");
const port = ports[Number(process.env.JEST_WORKER_ID) - 1];

const backendUrl = `http://127.0.0.1:${port}`;
process.env.EXPO_PUBLIC_SUPABASE_URL = backendUrl;
process.env.EXPO_PUBLIC_SUPABASE_PUBLISHABLE_KEY = "sb_publishable_quillmere_local";
process.env.EXPO_PUBLIC_OPEN_LIBRARY_URL = `${backendUrl}/local/open-library`;
process.env.EXPO_PUBLIC_OPEN_LIBRARY_COVERS_URL = `${backendUrl}/local/open-library`;

// Node 20 has none of its own.
globalThis.WebSocket ??= require("ws");

// The client leaves time limits and heartbeats behind that would hold up the end of a run.
const startTimer = globalThis.setTimeout;
globalThis.setTimeout = (run, delay, ...values) => {
  const timer = startTimer(run, delay, ...values);
  if (delay >= 5000) timer.unref();
  return timer;
};
