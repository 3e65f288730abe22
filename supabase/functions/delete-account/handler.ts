import { removeDueFiles } from "../_shared/files.ts";
import { limitRate } from "../_shared/limits.ts";
import { createHandler, readBody, Refusal, requireText } from "../_shared/reply.ts";

/** Deletes the account of the session that asks, once its password is given again. */
export const handle = createHandler(async (request, context) => {
  const reader = await context.requireReader(request);
  const password = requireText((await readBody(request)).password);
  await limitRate(context, "delete_account", reader.id, 5, 15 * 60);

  const visitor = context.openVisitorClient(request);
  const { email } = reader;
  const { error: passwordError } = await visitor.auth.signInWithPassword({ email, password });
  if (passwordError?.code === "invalid_credentials") throw new Refusal(400, "invalid_credentials");
  if (passwordError?.status === 429) throw new Refusal(429, "rate_limited");
  if (passwordError) throw new Refusal(500, "delete_failed");
  await visitor.auth.signOut({ scope: "local" });

  const { error } = await context.service.auth.admin.deleteUser(reader.id);
  if (error) throw new Refusal(500, "delete_failed");

  // The account is gone either way; files that stay are removed the next time.
  await removeDueFiles(context).catch(console.error);
  return { deleted: true };
});
