/*
 * Shows the latest 50 mails from a database table as a web page, so that they can be read without
 * being sent. Each request queries the table again, and the page reloads itself every five
 * seconds, so new mail appears by itself.
 */
import type { Backend } from "./backend";

interface Mail {
  address: string;
  subject: string;
  body: string;
  sent_at: Date;
}

/** `/local/mail`: what the account service would have sent, newest first */
export async function answerInbox(backend: Backend): Promise<Response> {
  const { rows } = await backend.database.query<Mail>(
    "select * from auth.local_mail order by id desc limit 50",
  );
  const page = `<!doctype html>
<html lang="en">
<meta charset="utf-8">
<meta name="viewport" content="width=device-width">
<meta http-equiv="refresh" content="5">
<title>Quillmere's mail</title>
<style>
  body { font: 16px/1.5 system-ui; max-width: 40rem; margin: 2rem auto; padding: 0 1rem; }
  article { border-top: 1px solid #ccc; padding: 1rem 0; }
  h2, p { margin: 0; font-size: 1rem; }
</style>
<h1>Mail</h1>
${rows.map(showMail).join("") || "<p>Nothing was sent yet.</p>"}
</html>`;
  return new Response(page, { headers: { "content-type": "text/html; charset=utf-8" } });
}

function showMail({ address, subject, body, sent_at }: Mail): string {
  return `<article>
  <h2>${escapeHtml(subject)}</h2>
  <p>${escapeHtml(body)}</p>
  <p><small>To ${escapeHtml(address)}, ${sent_at.toLocaleTimeString()}</small></p>
</article>`;
}

function escapeHtml(text: string): string {
  // One pass replaces all five characters, so the ampersands it adds are not escaped again. A
  // less-than sign, for example, becomes the numeric reference 60.
  return text.replace(/[&<>"']/g, (character) => `&#${character.charCodeAt(0)};`);
}
