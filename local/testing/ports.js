const { createServer } = require("node:net");

/** Jest's global setup: one free port for the backend of each worker, known before any test. */
module.exports = async function reservePorts({ maxWorkers }) {
  const servers = Array.from({ length: maxWorkers }, () => createServer());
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
  process.env.LOCAL_TEST_PORTS = ports.join();
  // Expo's own fetch needs a phone; without it tests use that of Node.
  process.env.EXPO_PUBLIC_USE_RN_FETCH = "1";
};
