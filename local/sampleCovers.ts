import type { Backend, Service } from "./backend";
import { drawCover, findCoverBook, locateCovers } from "./covers";

/** `/local/covers/<cover id>.svg`: the sample books have drawn covers, so that nothing is downloaded. */
export async function answerCover(
  backend: Backend,
  _request: Request,
  file: string,
): Promise<Response> {
  const book = await findCoverBook(backend.database, file.replace(/\.svg$/, ""));
  if (!book) return new Response("There is no such cover", { status: 404 });
  const headers = { "content-type": "image/svg+xml", "cache-control": "max-age=3600" };
  return new Response(drawCover(book), { headers });
}

/** Puts this server's address into the covers that a service names. */
export function withSampleCovers(service: Service): Service {
  return async (backend, request, path) => {
    const response = await service(backend, request, path);
    if (!response.body) return response;
    const body = locateCovers(await response.text(), new URL(request.url).origin);
    return new Response(body, response);
  };
}
