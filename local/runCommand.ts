/** Runs a command of the terminal. What goes wrong is told in one sentence. */
export function runCommand(command: () => Promise<void> | void): void {
  Promise.resolve()
    .then(command)
    .catch((error: unknown) => {
      console.error(describe(error));
      process.exit(1);
    });
}

function describe(error: unknown): string {
  if (!(error instanceof Error)) return String(error);
  const { code, port } = error as { code?: string; port?: number };
  return code === "EADDRINUSE"
    ? `Port ${port} is in use: stop the program that holds it, perhaps another \`npm start\`.`
    : error.message;
}
