import type { Context } from "./context.ts";
import { Refusal } from "./reply.ts";

/** Counts one try of the subject, also one that fails later, and refuses what is over the limit. */
export async function limitRate(
  { service }: Context,
  action: string,
  subject: string,
  most: number,
  seconds: number,
): Promise<void> {
  const { data, error } = await service.rpc("service_within_rate", {
    p_action: action,
    p_subject: subject,
    p_max: most,
    p_seconds: seconds,
  });
  if (error) throw error;
  if (data !== true) throw new Refusal(429, "rate_limited");
}

/** Takes back what `limitRate` has counted, for a limit on failures. */
export async function forgetTry(
  { service }: Context,
  action: string,
  subject: string,
): Promise<void> {
  const { error } = await service.rpc("service_forget_try", {
    p_action: action,
    p_subject: subject,
  });
  if (error) throw error;
}
