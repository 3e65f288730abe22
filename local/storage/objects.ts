/*
 * Keeps each file in two halves: a row in storage.objects tells its owner, type and size, and
 * backend.files holds the bytes under the version that the row names. The database decides what a
 * caller may do, because rows are inserted, read and deleted in the caller's role, while ADMIN
 * handles lookups that must not depend on those rights. New bytes are saved before their row is
 * written, and old bytes are removed only after their row has changed or gone.
 */
import { randomUUID } from "node:crypto";

import { type Backend, become } from "../backend";
import type { Caller } from "../callers";
import { isDatabaseError } from "../rest/refusal";
import { fileRefusal, notFound } from "./refusal";

/**
 * Reads in this role pass over the caller's rights, so whoever uses it must have settled already
 * that the file may be seen.
 */
const ADMIN: Caller = { role: "supabase_storage_admin", claims: null };

/** Where a file lies: the name is its path in the bucket. */
export interface Place {
  bucket: string;
  name: string;
}

export interface Content {
  bytes: Uint8Array;
  type: string;
}

interface ObjectRow {
  id: string;
  /**
   * The id of the bytes in backend.files. Every store draws a new one, so replacing a file does
   * not write over bytes that the current row still names.
   */
  version: string;
  metadata: { mimetype: string; size: number };
}

interface Bucket {
  public: boolean;
  file_size_limit: number | null;
  allowed_mime_types: string[] | null;
}

export async function findBucket(backend: Backend, id: string): Promise<Bucket> {
  const { rows } = await backend.as(ADMIN, (transaction) =>
    transaction.query<Bucket>("select * from storage.buckets where id = $1", [id]),
  );
  if (rows[0]) return rows[0];
  throw fileRefusal(404, "Bucket not found", "Bucket not found");
}

/** Saves the bytes first: the row that names them decides whether the file is there. */
export async function storeObject(
  backend: Backend,
  caller: Caller,
  place: Place,
  content: Content,
  replaces: boolean,
): Promise<string> {
  // The limits come before the save, so a file that is too large or of the wrong type never
  // reaches backend.files.
  checkLimits(await findBucket(backend, place.bucket), content);
  const version = randomUUID();
  await backend.files.save(version, content.bytes);
  try {
    const { id, oldVersion } = await writeRow(backend, caller, place, content, version, replaces);
    if (oldVersion) await backend.files.remove(oldVersion);
    return id;
  } catch (error) {
    await backend.files.remove(version);
    throw error;
  }
}

function checkLimits(bucket: Bucket, { bytes, type }: Content): void {
  // With a limit of 10, ten bytes pass and eleven are refused; null sets no limit.
  if (bucket.file_size_limit !== null && bytes.length > bucket.file_size_limit) {
    const message = "The object exceeded the maximum allowed size";
    throw fileRefusal(413, "Payload too large", message);
  }
  if (bucket.allowed_mime_types && !bucket.allowed_mime_types.includes(type)) {
    throw fileRefusal(415, "invalid_mime_type", `mime type ${type} is not supported`);
  }
}

async function writeRow(
  backend: Backend,
  caller: Caller,
  { bucket, name }: Place,
  { bytes, type }: Content,
  version: string,
  replaces: boolean,
): Promise<{ id: string; oldVersion: string | null }> {
  // The row's id is not among the updated columns, so a replaced file keeps its id and changes
  // only its version.
  const onConflict = `on conflict (bucket_id, name) do update set version = excluded.version,
    owner_id = excluded.owner_id, metadata = excluded.metadata, updated_at = now()`;
  const find = "select id, version from storage.objects where bucket_id = $1 and name = $2";

  return refuseAsFiles(() =>
    backend.as(ADMIN, async (transaction) => {
      // The old version has to be read before the insert can overwrite it. This and the later read
      // run as ADMIN, since a caller may be allowed to add a file without being allowed to see it.
      const { rows: before } = await transaction.query<ObjectRow>(find, [bucket, name]);
      // From here on the insert is subject to the caller's rights, so a refusal comes from the
      // database itself.
      await become(transaction, caller);
      await transaction.query(
        `insert into storage.objects (bucket_id, name, owner_id, version, metadata)
         values ($1, $2, $3, $4, $5) ${replaces ? onConflict : ""}`,
        [bucket, name, caller.claims?.sub ?? null, version, { size: bytes.length, mimetype: type }],
      );
      await become(transaction, ADMIN);
      const { rows: after } = await transaction.query<ObjectRow>(find, [bucket, name]);
      return { id: after[0]?.id ?? "", oldVersion: before[0]?.version ?? null };
    }),
  );
}

/** Whether the caller may put a file there, tried and taken back. */
export async function checkMayStore(
  backend: Backend,
  caller: Caller,
  { bucket, name }: Place,
  replaces: boolean,
): Promise<void> {
  // Called only for its refusal: an unknown bucket gives a 404 before any insert is tried.
  await findBucket(backend, bucket);
  await refuseAsFiles(() =>
    backend.as(caller, async (transaction) => {
      await transaction.query(
        `insert into storage.objects (bucket_id, name, owner_id) values ($1, $2, $3)
         ${replaces ? "on conflict (bucket_id, name) do update set updated_at = now()" : ""}`,
        [bucket, name, caller.claims?.sub ?? null],
      );
      // The insert has thrown by now if the caller lacks the right. Taking it back leaves the name
      // free for the real upload.
      await transaction.rollback();
    }),
  );
}

/** The file, if the caller may see it. */
export async function readObject(
  backend: Backend,
  caller: Caller | null,
  { bucket, name }: Place,
): Promise<Content> {
  // Null stands for a reader whose right was settled otherwise, by a public bucket or a signed
  // address.
  const { rows } = await backend.as(caller ?? ADMIN, (transaction) =>
    transaction.query<ObjectRow>(
      "select * from storage.objects where bucket_id = $1 and name = $2",
      [bucket, name],
    ),
  );
  // A file that the caller may not see looks the same as one that is not there.
  if (!rows[0]) throw notFound();
  const { version, metadata } = rows[0];
  return { bytes: await backend.files.read(version), type: metadata.mimetype };
}

/** Removes what the caller may remove, and tells what that was. */
export async function removeObjects(
  backend: Backend,
  caller: Caller,
  bucket: string,
  names: string[],
): Promise<ObjectRow[]> {
  // Names that are missing or not the caller's to remove cause no error; they are simply absent
  // from the rows returned, and their bytes stay.
  const { rows } = await backend.as(caller, (transaction) =>
    transaction.query<ObjectRow>(
      "delete from storage.objects where bucket_id = $1 and name = any ($2::text[]) returning *",
      [bucket, names],
    ),
  );
  await Promise.all(rows.map((row) => backend.files.remove(row.version)));
  return rows;
}

async function refuseAsFiles<Result>(work: () => Promise<Result>): Promise<Result> {
  try {
    return await work();
  } catch (error) {
    if (!isDatabaseError(error)) throw error;
    // 23505 is PostgreSQL's code for a broken unique key, here a name that is already taken in the
    // bucket. 42501 below is a lack of rights, which includes a row that a policy turns away.
    if (error.code === "23505") {
      throw fileRefusal(409, "Duplicate", "The resource already exists");
    }
    if (error.code === "42501") throw fileRefusal(403, "Unauthorized", error.message);
    throw error;
  }
}
