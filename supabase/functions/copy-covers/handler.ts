import { createHandler, readBody, Refusal, requireText } from "../_shared/reply.ts";

/** Postgres's code for a refusal that our own SQL raises. */
const RAISED = "P0001";
/** A malformed id or number in the body, and a value that its column doesn't take. */
const UNFIT = ["22P02", "23514"];

/** What readers add to the catalog. The database checks each action and answers it. */
export const handle = createHandler(async (request, { service, requireReader }) => {
  const reader = await requireReader(request);
  const { action, ...body } = await readBody(request);
  const { data, error } = await service.rpc("service_copy_covers", {
    p_user_id: reader.id,
    p_action: requireText(action),
    p_body: body,
  });
  if (error?.code === RAISED) {
    throw new Refusal(error.message === "catalog_daily_limit" ? 429 : 400, error.message);
  }
  if (error && UNFIT.includes(error.code)) throw new Refusal(400, "invalid_request");
  if (error) throw error;
  return data as unknown;
});
