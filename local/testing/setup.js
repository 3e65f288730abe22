// Before the modules of a test are loaded: the app's client reads its address when it is made.
const ports = (process.env.LOCAL_TEST_PORTS ?? "").split(",");
const port = ports[Number(process.env.JEST_WORKER_ID) - 1];

process.env.EXPO_PUBLIC_SUPABASE_URL = `http://127.0.0.1:${port}`;
process.env.EXPO_PUBLIC_SUPABASE_PUBLISHABLE_KEY = "sb_publishable_quillmere_local";

// Node 20 has none of its own.
globalThis.WebSocket ??= require("ws");
