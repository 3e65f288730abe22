/*
 * Turns requests to the file service into calls that store, read and remove objects. answerStorage
 * picks a handler by method and action, and toPlace turns the address into a bucket and a name or
 * refuses it. The right to a file comes from one of three sources: the caller whom identify finds,
 * a bucket that is public, or a signed address. For the last, a handler first checks the caller's
 * own right and then signs a permit, which readPermit compares with the address when it is used.
 */
import type { Backend } from "../backend";
import { type Caller, hasExpired, identify, readToken, signToken } from "../callers";
import { json } from "../http";
import {
  checkMayStore,
  type Content,
  findBucket,
  type Place,
  readObject,
  removeObjects,
  storeObject,
} from "./objects";
import { fileRefusal, notFound } from "./refusal";

const SERVICE: Caller = { role: "service_role", claims: null };
const UPLOAD_SECONDS = 2 * 60 * 60;

/** What a signed address allows: one file, for a while. */
interface Permit {
  /**
   * Both kinds of token are signed alike, so this is what keeps an address for reading from
   * serving as one for uploads.
   */
  action: "upload" | "read";
  path: string;
  /**
   * Settled when the address is signed: uploadSigned goes by this and ignores the header of the
   * later request.
   */
  replaces?: boolean;
}

/** `/storage/v1/object/...` */
export async function answerStorage(
  backend: Backend,
  request: Request,
  path: string,
): Promise<Response> {
  // `object/sign/photos/a.jpg` gives the action "sign" and the rest "photos/a.jpg";
  // `object/photos/a.jpg` gives no action. The slash or end after the action keeps a bucket called
  // "signs" from being cut in two.
  const [, action, rest = ""] =
    /^object\/(?:(public|upload\/sign|sign|copy)(?:\/|$))?(.*)$/.exec(path) ?? [];
  switch (`${request.method} ${action ?? "object"}`) {
    case "POST object":
      return upload(backend, request, toPlace(rest));
    case "DELETE object":
      return remove(backend, request, rest);
    case "GET public":
      return servePublicly(backend, toPlace(rest));
    case "POST upload/sign":
      return signUpload(backend, request, toPlace(rest));
    case "PUT upload/sign":
      return uploadSigned(backend, request, toPlace(rest));
    case "POST sign":
      return signReading(backend, request, toPlace(rest));
    case "GET sign":
      return serveSigned(backend, request, toPlace(rest));
    case "POST copy":
      return copy(backend, request);
    default:
      throw fileRefusal(404, "not_found", "The file service has no such address");
  }
}

async function upload(backend: Backend, request: Request, place: Place): Promise<Response> {
  const caller = identify(request);
  const replaces = request.headers.get("x-upsert") === "true";
  const content = await readContent(request);
  const Id = await storeObject(backend, caller, place, content, replaces);
  return json({ Id, Key: toPath(place) });
}

async function remove(backend: Backend, request: Request, bucket: string): Promise<Response> {
  const caller = identify(request);
  const { prefixes } = await readFields(request);
  // PostgreSQL text cannot hold a zero character, so a single such name would make the whole
  // delete fail.
  const isName = (one: unknown) => typeof one === "string" && !one.includes("\0");
  const names = Array.isArray(prefixes) ? prefixes.filter(isName) : [];
  return json(await removeObjects(backend, caller, decodeURIComponent(bucket), names));
}

async function servePublicly(backend: Backend, place: Place): Promise<Response> {
  const bucket = await findBucket(backend, place.bucket);
  // This must come before the read, which runs without a caller and so checks no rights of its
  // own.
  if (!bucket.public) throw notFound();
  return toResponse(await readObject(backend, null, place));
}

async function signUpload(backend: Backend, request: Request, place: Place): Promise<Response> {
  const replaces = request.headers.get("x-upsert") === "true";
  // The only time the asker's rights are tested: the upload itself comes later and runs as
  // SERVICE.
  await checkMayStore(backend, identify(request), place, replaces);
  const path = toPath(place);
  const token = sign({ action: "upload", path, replaces }, UPLOAD_SECONDS);
  return json({ url: `/object/upload/sign/${encodePath(path)}?token=${token}` });
}

async function uploadSigned(backend: Backend, request: Request, place: Place): Promise<Response> {
  const { replaces = false } = readPermit(request, "upload", place);
  // SERVICE has no claims, so a file that is stored this way has no owner.
  await storeObject(backend, SERVICE, place, await readContent(request), replaces);
  return json({ Key: toPath(place) });
}

async function signReading(backend: Backend, request: Request, place: Place): Promise<Response> {
  const { expiresIn } = await readFields(request);
  if (typeof expiresIn !== "number" || !(expiresIn > 0)) {
    throw fileRefusal(400, "invalid_request", "expiresIn must be a count of seconds");
  }
  // The content is dropped; what counts is that this throws when the caller cannot see the file,
  // before anything is signed.
  await readObject(backend, identify(request), place);
  const path = toPath(place);
  const token = sign({ action: "read", path }, expiresIn);
  // Unlike the address for uploads, this one is encoded by the client.
  return json({ signedURL: `/object/sign/${path}?token=${token}` });
}

async function serveSigned(backend: Backend, request: Request, place: Place): Promise<Response> {
  // Throws unless the token fits. The read after it asks for no further right.
  readPermit(request, "read", place);
  return toResponse(await readObject(backend, null, place));
}

async function copy(backend: Backend, request: Request): Promise<Response> {
  const caller = identify(request);
  const { bucketId, sourceKey, destinationBucket, destinationKey } = await readFields(request);
  // Keys in the body are plain text, while toPlace decodes what it gets. Encoding first makes the
  // two cancel out, so a key such as "50%.jpg" comes through unchanged.
  const source = toPlace(encodePath(`${String(bucketId)}/${String(sourceKey)}`));
  const target = toPlace(
    encodePath(`${String(destinationBucket ?? bucketId)}/${String(destinationKey)}`),
  );
  const replaces = request.headers.get("x-upsert") === "true";
  // The caller needs the right to read the source as well as to write the target, and the copy has
  // to keep to the limits of the target's bucket.
  await storeObject(backend, caller, target, await readObject(backend, caller, source), replaces);
  return json({ Key: toPath(target) });
}

/** `<bucket>/<path>`. Parts that are empty or climb upwards name no file. */
function toPlace(path: string): Place {
  // Splitting comes before decoding, so "a%2fb" stays a single part "a/b", which the next line
  // refuses, instead of passing as two.
  const [bucket = "", ...parts] = path.split("/").map(decodeURIComponent);
  // Each part needs at least one character, must not be "." or "..", and may hold no slash,
  // backslash or control character. A name like "..." still passes.
  const isSafe = [bucket, ...parts].every((part) => /^(?!\.{1,2}$)[^/\\\p{Cc}]+$/u.test(part));
  if (parts.length > 0 && isSafe) return { bucket, name: parts.join("/") };
  throw fileRefusal(400, "InvalidKey", "Invalid key");
}

function toPath({ bucket, name }: Place): string {
  return `${bucket}/${name}`;
}

function encodePath(path: string): string {
  // The parts are encoded one by one, since encoding the whole path would turn its slashes into
  // %2F.
  return path.split("/").map(encodeURIComponent).join("/");
}

function sign(permit: Permit, seconds: number): string {
  // The expiry is in seconds, whereas Date.now() counts milliseconds: at 1,000,000 ms a permit for
  // 60 seconds gets exp 1060.
  return signToken({ ...permit, exp: Math.floor(Date.now() / 1000) + seconds });
}

function readPermit(request: Request, action: Permit["action"], place: Place): Permit {
  const claims = readToken(new URL(request.url).searchParams.get("token") ?? "");
  // The token has to be for this action and this very file, and still in time. The comparison uses
  // the decoded path, so it does not matter how the address was encoded.
  const isValid = claims?.action === action && claims.path === toPath(place) && !hasExpired(claims);
  if (!isValid) throw fileRefusal(400, "InvalidJWT", "The signed address is not valid any more");
  return claims as unknown as Permit;
}

/** Raw bytes, or a form whose unnamed part is the file. */
async function readContent(request: Request): Promise<Content> {
  const type = request.headers.get("content-type") ?? "application/octet-stream";
  if (!type.startsWith("multipart/form-data")) {
    return { bytes: new Uint8Array(await request.arrayBuffer()), type };
  }
  // React Native's types, which hold here too, know no way to read a form.
  const form = (await request.formData()) as unknown as Map<string, unknown>;
  // The client puts the file into the form under an empty name.
  const file = form.get("");
  if (!(file instanceof Blob)) throw fileRefusal(400, "invalid_request", "The form has no file");
  return { bytes: new Uint8Array(await file.arrayBuffer()), type: file.type };
}

async function readFields(request: Request): Promise<Record<string, unknown>> {
  // A body that is not JSON becomes null and so meets the same refusal as a bare null or number.
  // An array passes, but lacks the named fields.
  const fields: unknown = await request.json().catch(() => null);
  if (typeof fields === "object" && fields !== null) return fields as Record<string, unknown>;
  throw fileRefusal(400, "invalid_request", "The request needs a JSON object");
}

function toResponse({ bytes, type }: Content): Response {
  // The type is the one given at upload; "nosniff" keeps browsers from guessing another from the
  // bytes.
  const headers = { "content-type": type, "x-content-type-options": "nosniff" };
  return new Response(new Blob([bytes as Uint8Array<ArrayBuffer>]), { headers });
}
