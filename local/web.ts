import { readFile } from "node:fs/promises";
import { extname, join, resolve, sep } from "node:path";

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
  const file = resolve(folder, decodeURIComponent(pathname));
  const type = TYPES[extname(file)];
  const isInside = file.startsWith(resolve(folder) + sep);
  const bytes = isInside && type ? await readFile(file).catch(() => null) : null;
  if (bytes && type) return new Response(bytes, { headers: { "content-type": type } });

  const page = await readFile(join(folder, "index.html"));
  return new Response(page, { headers: { "content-type": "text/html; charset=utf-8" } });
}
