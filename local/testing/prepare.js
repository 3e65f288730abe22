const { spawnSync } = require("node:child_process");
const { createServer } = require("node:net");

/** Jest's global setup: what its workers need before any test. */
module.exports = async function prepare({ maxWorkers, verbose }) {
  process.env.LOCAL_TEST_PORTS = (await findFreePorts(maxWorkers)).join();
  // Expo's own fetch needs a phone; without it tests use that of Node.
  process.env.EXPO_PUBLIC_USE_RN_FETCH = "1";

  // Else the backends wait for the one that loads the schema, on a busy machine longer than they may.
  // What is wrong with it is told by the tests that need it. A file that runs alone, for which Jest is
  // verbose, may not need it at all.
  const script = require.resolve("./loadSchema.ts");
  if (!verbose) spawnSync(process.execPath, ["--import", "tsx", script]);
};

/** One for the backend of each worker. */
async function findFreePorts(count) {
  const servers = Array.from({ length: count }, () => createServer());
  const ports = await Promise.all(
    servers.map(
      (server) =>
        new Promise((resolve, reject) => {
          server.once("error", reject);
          server.listen(0, "127.0.0.1", () => resolve(server.address().port));
        }),
    ),
  );
  await Promise.all(servers.map((server) => new Promise((resolve) => server.close(resolve))));
  return ports;
}
