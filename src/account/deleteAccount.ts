import { type FunctionError, invokeFunction } from "@/backend/calls";
import i18n from "@/backend/i18n";
import { isRecord } from "@/backend/readers";

import { type CodeTexts, toAccountError } from "./accountErrors";
import { endSessionHere, runSignOutTasks } from "./signOut";

const DELETION_ERRORS: CodeTexts = {
  invalid_request: "settings.deleteAccount.errors.failed",
  invalid_credentials: "settings.deleteAccount.errors.wrongPassword",
  rate_limited: "settings.deleteAccount.errors.rateLimited",
  delete_failed: "settings.deleteAccount.errors.failed",
  tooMany: "settings.deleteAccount.errors.rateLimited",
  otherwise: "settings.deleteAccount.errors.failed",
};

/** Deletes the signed-in reader's account for good and ends its session on this phone. */
export async function deleteMyAccount(password: string): Promise<void> {
  const reply = await invokeFunction<unknown>("delete-account", { password }).catch(
    (refusal: FunctionError) => {
      throw toAccountError(refusal, DELETION_ERRORS);
    },
  );
  if (!isRecord(reply) || reply.deleted !== true) {
    throw new Error(i18n.t("settings.deleteAccount.errors.failed"));
  }

  await runSignOutTasks();
  await endSessionHere();
}
