import { type Context, networkOf } from "../_shared/context.ts";
import { forgetTry, limitRate } from "../_shared/limits.ts";
import { createHandler, readBody, Refusal, requireText } from "../_shared/reply.ts";

const WINDOW_SECONDS = 15 * 60;

/** Signs in by username. The email address behind it is never given away. */
export const handle = createHandler(async (request, context) => {
  const body = await readBody(request);
  const username = requireText(body.username, 100).trim().toLowerCase();
  const password = requireText(body.password);

  // Counted before the outcome is known, since many may come at once. A stranger's wrong tries don't keep the
  // reader out, unless they come from many networks.
  const here = `${username} ${networkOf(request)}`;
  await limitRate(context, "sign_in_from", here, 10, WINDOW_SECONDS);
  await limitRate(context, "sign_in_as", username, 200, WINDOW_SECONDS);

  const email = await findEmail(context, username);
  if (!email) throw new Refusal(400, "invalid_credentials");
  const { data, error } = await context
    .openVisitorClient(request)
    .auth.signInWithPassword({ email, password });

  if (error?.code !== "invalid_credentials") {
    await forgetTry(context, "sign_in_from", here);
    await forgetTry(context, "sign_in_as", username);
  }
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
