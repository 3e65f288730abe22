/*
 * Tries the file service from outside, through Supabase clients and bare requests, against a
 * backend that must already be serving at the configured address. beforeAll makes the buckets,
 * policies and two readers that the tests share. In `t-open` a reader may write below a folder
 * named after the reader's own id, and anybody may read by the public address. `t-closed` has no
 * policies, so readers get at its files only by signed addresses.
 */
import { guestClient, addReader, type Reader, serviceClient, sql } from "../testing/readers";

const url = process.env.EXPO_PUBLIC_SUPABASE_URL ?? "";
const type = { contentType: "image/jpeg" };
/**
 * Bytes such as 0, 128 and 255 would not survive being handled as text. Six of them stay within
 * the limit of 10 that `t-open` sets.
 */
const photo = new Uint8Array([255, 216, 0, 10, 13, 128]);

let ada: Reader;
let ben: Reader;

beforeAll(async () => {
  await sql(`
    insert into storage.buckets (id, name, public, file_size_limit, allowed_mime_types) values
      ('t-open', 't-open', true, 10, '{image/jpeg}'), ('t-closed', 't-closed', false, null, null);
    create policy t_read on storage.objects for select to authenticated
      using (bucket_id = 't-open');
    create policy t_add on storage.objects for insert to authenticated
      with check (bucket_id = 't-open' and (storage.foldername(name))[1] = auth.uid()::text);
    create policy t_remove on storage.objects for delete to authenticated
      using (bucket_id = 't-open' and (storage.foldername(name))[1] = auth.uid()::text);
  `);
  [ada, ben] = await Promise.all([addReader(), addReader()]);
});

async function download(address: string): Promise<{ type: string | null; bytes: Uint8Array }> {
  const response = await fetch(address);
  return {
    type: response.headers.get("content-type"),
    bytes: new Uint8Array(await response.arrayBuffer()),
  };
}

test("a reader adds and removes files where the rules allow it", async () => {
  const files = ada.client.storage.from("t-open");
  // The space checks that names are encoded and decoded on the way.
  const path = `${ada.id}/my photo.jpg`;
  expect((await files.upload(path, photo, type)).data).toMatchObject({ path });
  expect(await download(files.getPublicUrl(path).data.publicUrl)).toEqual({
    type: "image/jpeg",
    bytes: photo,
  });
  // Without the upsert option a second upload to the same path is a conflict, not a replacement.
  expect((await files.upload(path, photo, type)).error).toMatchObject({ statusCode: "409" });

  // For a Blob the client sends a form instead of raw bytes, which takes the other branch of
  // readContent.
  const asBlob = await files.upload(
    `${ada.id}/form.jpg`,
    new Blob([photo], { type: "image/jpeg" }),
  );
  expect(asBlob.error).toBeNull();

  const byBen = ben.client.storage.from("t-open");
  expect((await byBen.upload(`${ada.id}/x.jpg`, photo, type)).error).toMatchObject({
    statusCode: "403",
  });
  // Deleting what the policy hides is no error: it just removes nothing.
  expect((await byBen.remove([path])).data).toEqual([]);
  expect((await files.remove([path, "nothing"])).data).toMatchObject([{ name: path }]);
  // The bucket is still public, so a failure here means that the file itself is gone.
  expect((await fetch(files.getPublicUrl(path).data.publicUrl)).ok).toBe(false);
});

// Each case breaks one rule of the bucket: eleven bytes against a limit of ten, a type that is not
// on the list, or a bucket that was never made.
test.each<[string, string, Uint8Array, string, string]>([
  ["too large", "t-open", new Uint8Array(11), "image/jpeg", "413"],
  ["another type", "t-open", photo, "image/png", "415"],
  ["no such bucket", "t-none", photo, "image/jpeg", "404"],
])("refused: %s", async (_, bucket, bytes, contentType, statusCode) => {
  const path = `${ada.id}/refused.jpg`;
  const { error } = await ada.client.storage.from(bucket).upload(path, bytes, { contentType });
  expect(error).toMatchObject({ statusCode });
});

// Encoded slashes, backslashes and zero characters must be refused after decoding too. fetch
// resolves ".." before sending, so that request arrives without a bucket and is refused for
// lacking one.
test.each(["a//b.jpg", "/a.jpg", "..", "a%2fb.jpg", "a%5cb.jpg", "a%00b.jpg", "%zz"])(
  "refused: the path %s",
  async (path) => {
    const address = `${url}/storage/v1/object/t-open/${path}`;
    const headers = { apikey: "sb_secret_quillmere_local", "content-type": "image/jpeg" };
    const response = await fetch(address, { method: "POST", headers, body: photo });
    expect(response.status).toBe(400);
  },
);

test("signed addresses serve for one file", async () => {
  const closed = serviceClient().storage.from("t-closed");
  const { data: upload } = await closed.createSignedUploadUrl("a/b c.jpg", { upsert: true });
  const send = (address: string) =>
    fetch(address, { method: "PUT", body: photo, headers: { "content-type": "image/jpeg" } });
  // The permit was signed with upsert, so the same address can be used twice. Without it the
  // second upload would meet the first one's file.
  expect((await send(upload?.signedUrl ?? "")).status).toBe(200);
  expect((await send(upload?.signedUrl ?? "")).status).toBe(200);
  // The token names its file, so it does not fit an address that was changed to another one.
  expect((await send(upload?.signedUrl.replace("b%20c", "other") ?? "")).status).toBe(400);
  const guest = guestClient().storage.from("t-closed");
  const byToken = await guest.uploadToSignedUrl("a/b c.jpg", upload?.token ?? "", photo, type);
  expect(byToken.error).toBeNull();

  const { data: reading } = await closed.createSignedUrl("a/b c.jpg", 60);
  expect((await download(reading?.signedUrl ?? "")).bytes).toEqual(photo);
  // No policy lets this reader see the file, and so no address is signed for it.
  expect(
    (await ada.client.storage.from("t-closed").createSignedUrl("a/b c.jpg", 60)).error,
  ).toBeTruthy();
  // The file exists by now; it is the bucket, not being public, that keeps this address from
  // working.
  expect((await fetch(closed.getPublicUrl("a/b c.jpg").data.publicUrl)).ok).toBe(false);

  // The key travels in the JSON body, where nothing resolves the dots on the way, so the service
  // itself has to refuse it.
  const climbing = await closed.copy("a/b c.jpg", "../copy.jpg");
  expect(climbing.error).toMatchObject({ message: "Invalid key" });
  const copy = await closed.copy("a/b c.jpg", "copy.jpg", { destinationBucket: "t-open" });
  expect(copy.error).toBeNull();
  // The copy lies in the other bucket, so the bucket in the address is swapped by hand.
  expect(
    (await fetch(closed.getPublicUrl("copy.jpg").data.publicUrl.replace("t-closed", "t-open"))).ok,
  ).toBe(true);
});
