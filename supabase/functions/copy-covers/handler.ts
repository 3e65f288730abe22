import type { Context } from "../_shared/context.ts";
import { removeDueFiles } from "../_shared/files.ts";
import { createHandler, readBody, Refusal, requireText } from "../_shared/reply.ts";

type Body = Record<string, unknown>;

interface StoredPhoto {
  kind: string;
  path: string;
}

const EVIDENCE = "catalog-evidence";
const COVERS = "catalog-covers";
/** Long enough to look at the photos of one submission. */
const VIEWING_SECONDS = 5 * 60;

/** Postgres's code for a refusal that our own SQL raises. */
const RAISED = "P0001";
/** A malformed id, number or time in the body, and a value that its column doesn't take. */
const UNFIT = /^22|^23514$/;

/** What readers add to the catalog. The database checks each action and answers it, but for addresses. */
export const handle = createHandler(async (request, context) => {
  const reader = await context.requireReader(request);
  const { action, ...body } = await readBody(request);
  const ask = <Reply>(name: string, asked: Body) =>
    askDatabase<Reply>(context, reader.id, name, asked);

  switch (action) {
    case "begin":
    case "restart":
    case "begin-correction": {
      const { paths, ...reply } = await ask<{ paths: StoredPhoto[] }>(action, body);
      return {
        ...reply,
        uploads: await Promise.all(paths.map((photo) => openUpload(context, photo))),
      };
    }
    case "review-images": {
      const { paths } = await ask<{ paths: StoredPhoto[] }>(action, body);
      return Promise.all(paths.map((photo) => showPhoto(context, photo)));
    }
    case "review":
      return body.decision === "approved" ? approve(context, ask, body) : ask(action, body);
    case "updates-page":
    case "review-queue-page": {
      // Here, since nothing else comes by regularly. What fails stays on the list.
      const [page] = await Promise.all([
        ask(action, body),
        removeDueFiles(context).catch(console.error),
      ]);
      return page;
    }
    default:
      return ask(requireText(action), body);
  }
});

async function askDatabase<Reply>(
  { service }: Context,
  readerId: string,
  action: string,
  body: Body,
): Promise<Reply> {
  const { data, error } = await service.rpc("service_copy_covers", {
    p_user_id: readerId,
    p_action: action,
    p_body: body,
  });
  if (error?.code === RAISED) {
    throw new Refusal(error.message === "catalog_daily_limit" ? 429 : 400, error.message);
  }
  if (error && UNFIT.test(error.code)) throw new Refusal(400, "invalid_request");
  if (error) throw error;
  return data as Reply;
}

/** An address that takes this one photo, once. */
async function openUpload({ service }: Context, { kind, path }: StoredPhoto) {
  const { data, error } = await service.storage.from(EVIDENCE).createSignedUploadUrl(path);
  if (error) throw storageFailure(error);
  return { kind, signedUrl: data.signedUrl };
}

async function showPhoto({ service }: Context, { kind, path }: StoredPhoto) {
  const { data, error } = await service.storage
    .from(EVIDENCE)
    .createSignedUrl(path, VIEWING_SECONDS);
  if (error) throw storageFailure(error);
  return { kind, url: data.signedUrl };
}

/** The front photo has to lie where everybody can see it before the catalog names it. */
async function approve(
  { service }: Context,
  ask: <Reply>(name: string, asked: Body) => Promise<Reply>,
  body: Body,
): Promise<unknown> {
  const { paths } = await ask<{ paths: StoredPhoto[] }>("review-images", body);
  const front = paths.find(({ kind }) => kind === "front");
  if (!front) throw new Refusal(400, "cover_submission_unavailable");

  const coverPath = `${crypto.randomUUID()}.jpg`;
  const covers = service.storage.from(COVERS);
  const { error } = await service.storage
    .from(EVIDENCE)
    .copy(front.path, coverPath, { destinationBucket: COVERS });
  if (error) throw storageFailure(error);

  const coverUrl = covers.getPublicUrl(coverPath).data.publicUrl;
  try {
    return await ask("review", { ...body, coverPath, coverUrl });
  } catch (failure) {
    // Without an answer the cover may be in the catalog.
    if (failure instanceof Refusal) await covers.remove([coverPath]);
    throw failure;
  }
}

function storageFailure(error: Error): Refusal {
  console.error(error);
  return new Refusal(503, "cover_backend_unavailable");
}
