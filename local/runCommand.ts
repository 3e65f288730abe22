/** Runs a command of the terminal. What goes wrong is told in one sentence. */
export function runCommand(command: () => Promise<void> | void): void {
  Promise.resolve()
    .then(command)
    .catch((error: unknown) => {
      console.error(describe(error));
      process.exit(1);
    });
}

/** The client of the backend throws plain objects. */
function describe(error: unknown): string {
  const { code, port, message } = error as { code?: string; port?: number; message?: string };
  return code === "EADDRINUSE"
    ? `Port ${port} is in use: stop the program that holds it, perhaps another \`npm start\`.`
    : (message ?? String(error));
}
