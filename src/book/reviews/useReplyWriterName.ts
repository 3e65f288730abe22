import { nameOrUsername } from "@/account/person";
import { useTranslation } from "@/backend/i18n";

import type { ReviewReply } from "./bookReviews";

/** A reply stays when its writer leaves, or hides from the reader. */
export function useReplyWriterName({ author }: ReviewReply): string {
  const { t } = useTranslation();
  return author ? nameOrUsername(author) : t("book.reviews.formerReader");
}
