/*
 * Sends malformed, oversized and misdirected requests to a running backend and expects a fitting
 * refusal, then checks that bad realtime traffic and a reset of the database leave it usable.
 * `ask` covers plain HTTP, while raw sockets and a `WebSocket` cover the upgrade. The address
 * comes from the environment, so the server must be up before these tests run.
 */
import { request } from "node:http";
import { connect } from "node:net";

import { addReader, sql, startAfresh } from "./testing/readers";

const { hostname, port } = new URL(process.env.EXPO_PUBLIC_SUPABASE_URL ?? "");
const apikey = "sb_secret_quillmere_local";

/**
 * Valid JSON, but 10,000 lists deep: the two requests that carry it must end in a 400, not in a
 * failure of the server.
 */
const deepList = "[".repeat(10_000) + "]".repeat(10_000);

/** The status of a request sent as it is: `fetch` would tidy up the address first. */
function ask(method: string, path: string, body?: string | Buffer): Promise<number | undefined> {
  return new Promise((resolve, reject) => {
    request({ hostname, port, method, path, headers: { apikey } }, (response) => {
      // `resume` throws the body away; without a reader the response would not reach `end`.
      response.resume().on("end", () => resolve(response.statusCode));
    })
      .on("error", reject)
      .end(body);
  });
}

// Method, path, body and expected status. All are in the 400s: a 500 is what `answerFailure` gives
// for an error it doesn't know.
test.each<[string, string, string | Buffer | undefined, number]>([
  ["GET", "/", undefined, 404],
  ["GET", "//example.com/rest/v1/works", undefined, 404],
  ["GET", "http://example.com/rest/v1/works", undefined, 400],
  ["GET", "/rest/v1/%zz", undefined, 400],
  ["GET", "/rest/v1/works?select=title,", undefined, 400],
  ["GET", "/rest/v1/works?limit=-1", undefined, 400],
  ["GET", "/rest/v1/works?title=eq", undefined, 400],
  ["GET", "/rest/v1/works/1", undefined, 404],
  ["GET", `/rest/v1/works?title=eq.${"x".repeat(8000)}`, undefined, 414],
  ["GET", `/rest/v1/works?and=${"(and".repeat(300)}(id.eq.1)${")".repeat(300)}`, undefined, 400],
  ["TRACE", "/rest/v1/works", undefined, 405],
  ["POST", "/rest/v1/works", "{", 400],
  ["POST", "/rest/v1/works", "[1]", 400],
  ["POST", "/rest/v1/rpc/report_app_errors", `{"p_reports":${deepList}}`, 400],
  ["POST", "/rest/v1/works", Buffer.alloc(21 * 1024 * 1024, " "), 413],
  ["POST", "/auth/v1/token", "no json", 400],
  ["POST", "/auth/v1/token", '{"email":"a@b.example","password":"\\u0000"}', 400],
  ["POST", "/auth/v1/signup", `{"data":${deepList}}`, 400],
  ["POST", "/auth/v1/nope", "{}", 404],
  ["GET", "/functions/v1/_shared", undefined, 404],
  ["GET", "/functions/v1/..%2f..%2flocal", undefined, 404],
])("%s %s", async (method, path, body, status) => {
  expect(await ask(method, path, body)).toBe(status);
});

test("a broken realtime connection disturbs nobody", async () => {
  for (const path of ["/realtime/v1/websocket?apikey=wrong", ":999999"]) {
    const socket = connect(Number(port), hostname);
    const upgrade = "connection: upgrade\r\nupgrade: websocket\r\nhost: x\r\n";
    socket.write(`GET ${path} HTTP/1.1\r\n${upgrade}\r\n`);
    // Waits for the server to hang up; if it kept the connection open, the test would run into its
    // time limit.
    await new Promise((resolve) => socket.resume().on("close", resolve));
  }

  const socket = new WebSocket(`ws://${hostname}:${port}/realtime/v1/websocket?apikey=${apikey}`);
  // Set before any frame is sent, so the first answer can't be missed. Later ones don't change the
  // promise.
  const answer = new Promise<string>((resolve) => {
    socket.onmessage = ({ data }) => resolve(String(data));
  });
  await new Promise((resolve) => {
    socket.onopen = resolve;
  });
  for (const frame of [
    "",
    "{",
    "null",
    "[]",
    '[1,2,"t","phx_join",{"config":{"postgres_changes":[null]}}]',
  ]) {
    socket.send(frame);
  }
  expect(await answer).toContain('"status":"error"');
  socket.close();
  // Adding a reader still works, so the bad frames have not brought the backend down.
  expect((await addReader()).id).toBeTruthy();
});

test("a test file can ask for a fresh database", async () => {
  await addReader();
  await startAfresh();
  expect(await sql("select id from auth.users")).toEqual([]);
  expect((await addReader()).id).toBeTruthy();
});
