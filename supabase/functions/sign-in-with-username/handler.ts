import type { Context } from "../_shared/context.ts";
import { limitRate } from "../_shared/limits.ts";
import { createHandler, readBody, Refusal, requireText } from "../_shared/reply.ts";

const WINDOW_SECONDS = 15 * 60;

/** Signs in by username. The email address behind it is never given away. */
export const handle = createHandler(async (request, context) => {
  const body = await readBody(request);
  const username = requireText(body.username, 100).trim().toLowerCase();
  const password = requireText(body.password);

  await limitRate(context, "sign_in_as", username, 10, WINDOW_SECONDS);
  // As the gateway in front of hosted functions notes it. What other headers name, the caller may have
  // written; the local server has none.
  const caller = request.headers.get("cf-connecting-ip");
  if (caller) await limitRate(context, "sign_in_from", caller, 30, WINDOW_SECONDS);

  // An unknown name is tried like any other, so that neither answer nor time tells it apart.
  const email = (await findEmail(context, username)) ?? "nobody@quillmere.invalid";
  const { data, error } = await context
    .openVisitorClient()
    .auth.signInWithPassword({ email, password });

  if (error?.code === "invalid_credentials") throw new Refusal(400, "invalid_credentials");
  if (error?.code === "email_not_confirmed") throw new Refusal(403, "email_not_confirmed");
  if (error?.status === 429) throw new Refusal(429, "rate_limited");
  if (error || !data.session) throw new Refusal(500, "sign_in_failed");

  const { access_token, refresh_token } = data.session;
  return { access_token, refresh_token };
});

async function findEmail({ service }: Context, username: string): Promise<string | null> {
  const { data, error } = await service.rpc("service_email_of", { p_username: username });
  if (error) throw new Refusal(500, "sign_in_failed");
  return data as string | null;
}
