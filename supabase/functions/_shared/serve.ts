/*
 * Builds one context from the environment when the function starts and hands that same context to
 * the handler with each request.
 */
import { createContext } from "./context.ts";
import type { Handler } from "./reply.ts";

declare const Deno: {
  env: { toObject: () => Record<string, string> };
  serve: (handler: (request: Request) => Promise<Response>) => void;
};

/** Runs a function on a hosted project. */
export function serve(handle: Handler): void {
  const context = createContext(Deno.env.toObject());
  Deno.serve((request) => handle(request, context));
}
