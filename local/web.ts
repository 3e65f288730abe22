import { readFile } from "node:fs/promises";
import { extname, join, normalize, sep } from "node:path";

const TYPES: Record<string, string> = {
  ".css": "text/css",
  ".html": "text/html; charset=utf-8",
  ".ico": "image/x-icon",
  ".js": "text/javascript",
  ".json": "application/json",
  ".png": "image/png",
  ".svg": "image/svg+xml",
  ".ttf": "font/ttf",
  ".wasm": "application/wasm",
};

/** A file of the built web app. Every other address is one of the app's own pages. */
export async function answerWeb(folder: string, pathname: string): Promise<Response> {
  const file = normalize(join(folder, decodeURIComponent(pathname)));
  const isInside = file.startsWith(normalize(folder + sep)) && !file.includes("\0");
  const type = TYPES[extname(file)];
  if (isInside && type) {
    const bytes = await readFile(file).catch(() => null);
    return bytes ? toPage(bytes, type) : new Response("Not found", { status: 404 });
  }
  return toPage(await readFile(join(folder, "index.html")), TYPES[".html"] ?? "");
}

function toPage(bytes: Buffer<ArrayBuffer>, type: string): Response {
  return new Response(bytes, { headers: { "content-type": type } });
}
