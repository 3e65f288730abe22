/*
 * Puts the services of the local backend behind one HTTP server. `serve` builds the table of
 * address prefixes, attaches realtime and listens; from then on `handle` converts each request,
 * lets `answer` pick the service by prefix, and sends the reply. What a service throws becomes a
 * JSON reply in `answerFailure`, while a failure in sending ends the connection.
 */
import { createServer, type IncomingMessage, type Server, type ServerResponse } from "node:http";
import type { AddressInfo } from "node:net";

import { answerAccounts } from "./accounts/accounts";
import type { Backend, Service } from "./backend";
import { answerFunction } from "./functions";
import { browserHeaders, json, Refusal, send, toRequest } from "./http";
import { answerInbox } from "./inbox";
import { openRealtime } from "./realtime/sockets";
import { answerRest } from "./rest/rest";
import { answerCover, withSampleCovers } from "./sampleCovers";
import { answerDictionary } from "./standIns/dictionary";
import { answerIsbndb } from "./standIns/isbndb";
import { answerOpenLibrary } from "./standIns/openLibrary";
import { answerPush } from "./standIns/push";
import { answerStorage } from "./storage/storage";
import { answerTest } from "./testing/endpoint";
import { answerWeb } from "./web";

const SERVICES: Record<string, Service> = {
  "/rest/v1/": withSampleCovers(answerRest),
  "/auth/v1/": answerAccounts,
  "/storage/v1/": answerStorage,
  "/functions/v1/": answerFunction,
  "/local/mail": answerInbox,
  "/local/covers/": answerCover,
  "/local/open-library/": answerOpenLibrary,
  "/local/isbndb/": answerIsbndb,
  "/local/dictionary/": answerDictionary,
  "/local/push/": answerPush,
};

interface ServeOptions {
  /** 0 takes any free one. */
  port: number;
  /** Tests arrange and look at data as the owner of the database. */
  isTest?: boolean;
  /** A built web app to serve beside the backend. */
  webFolder?: string;
}

/** Serves the backend on the loopback address. */
export async function serve(backend: Backend, options: ServeOptions): Promise<Server> {
  const { port, isTest, webFolder } = options;
  // The order matters: `answer` takes the first prefix that fits, and `/` fits every path, so it
  // comes last. An option that is not set spreads to nothing.
  const services = {
    ...SERVICES,
    ...(isTest && { "/local/test/": answerTest }),
    ...(webFolder && {
      "/": (_: Backend, __: Request, path: string) => answerWeb(webFolder, path),
    }),
  };
  const server = createServer((incoming, outgoing) => {
    // The reply may be half sent by now, so the connection is cut instead of a second reply being
    // written.
    handle(backend, services, incoming, outgoing).catch((error: unknown) => {
      console.error(error);
      outgoing.destroy();
    });
  });
  // Node's five seconds may end while a busy client sends its next request, which is lost then.
  server.keepAliveTimeout = 60_000;
  // Comes before `listen`, so that no connection arrives before realtime is attached.
  await openRealtime(backend, server);
  // A port in use is reported by an `error` event. It becomes a rejection here, which `runCommand`
  // can put into words.
  await new Promise<void>((resolve, reject) => {
    server.once("error", reject).listen(port, "127.0.0.1", resolve);
  });
  return server;
}

/**
 * Works only once the server listens. After a start with port 0 it gives the port that was really
 * taken.
 */
export function addressOf(server: Server): string {
  return `http://127.0.0.1:${(server.address() as AddressInfo).port}`;
}

async function handle(
  backend: Backend,
  services: Record<string, Service>,
  incoming: IncomingMessage,
  outgoing: ServerResponse,
): Promise<void> {
  // A browser's preflight request is answered here, without asking a service.
  if (incoming.method === "OPTIONS") {
    outgoing.writeHead(204, browserHeaders(incoming)).end();
    return;
  }
  const response = await toRequest(incoming)
    .then((request) => answer(backend, services, request))
    .catch(answerFailure);
  await send(response, incoming, outgoing);
}

async function answer(
  backend: Backend,
  services: Record<string, Service>,
  request: Request,
): Promise<Response> {
  const { pathname } = new URL(request.url);
  const prefix = Object.keys(services).find((one) => pathname.startsWith(one));
  const service = prefix && services[prefix];
  if (!service) return json({ message: "Nothing is served at this address" }, 404);
  // `/rest/v1/works?limit=5` reaches its service as `works`; the query remains in `request.url`.
  return service(backend, request, pathname.slice(prefix.length));
}

function answerFailure(error: unknown): Response {
  if (error instanceof Refusal) {
    if (error.status >= 500) {
      console.error(error.cause instanceof Error ? error.cause.message : error.message);
    }
    return json(error.body, error.status);
  }
  // Decoding a malformed escape such as `%zz` throws a `URIError`, which is the caller's mistake
  // and so no 500.
  if (error instanceof URIError) return json({ message: "The address is malformed" }, 400);
  console.error(error instanceof Error ? error.stack : error);
  return json({ message: "The local backend failed; its window says why" }, 500);
}
