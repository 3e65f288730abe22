const { spawnSync } = require("node:child_process");
const { createServer } = require("node:net");

/** Jest's global setup: what its workers need before any test. */
module.exports = async function prepare({ maxWorkers, nonFlagArgs }) {
  process.env.LOCAL_TEST_PORTS = (await findFreePorts(maxWorkers)).join();
  // Expo's own fetch needs a phone; without it tests use that of Node.
  process.env.EXPO_PUBLIC_USE_RN_FETCH = "1";

  // Else the backends wait for the one that loads the schema, on a busy machine longer than they may.
  // A file that runs alone may not need it, and what is wrong with it is told by the tests that do.
  const isOneFile = nonFlagArgs.length === 1 && /\.test\.tsx?$/.test(nonFlagArgs[0]);
  if (!isOneFile)
    spawnSync(process.execPath, ["--import", "tsx", require.resolve("./loadSchema.ts")]);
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
