/*
 * Lets a reviewer decide on one cover. The card first shows the facts of the edition; a button
 * loads the photos, and the controls for the decision appear once there are as many photos as
 * there are evidence kinds. A decision is sent with the written reason and the approval of the
 * catalog data, then the typed text is dropped and the parent is told, which takes the card out of
 * the queue. The parent is also told when the submission turns out to be gone, with a text that
 * says so.
 */
import { useState } from "react";
import { Pressable, StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { joinParts } from "@/backend/text";
import { useLanguageName } from "@/catalog/languageNames";
import { toBookFormat } from "@/library/formats";
import { BookCover } from "@/ui/BookCover";
import { Button } from "@/ui/Button";
import { ButtonRow } from "@/ui/ButtonRow";
import { Card } from "@/ui/Card";
import { ErrorText } from "@/ui/ErrorText";
import { useAction } from "@/ui/hooks";
import { openExternalLink } from "@/ui/openExternalLink";
import { SwitchRow } from "@/ui/SwitchRow";
import { TextField } from "@/ui/TextField";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { useForm } from "@/ui/useForm";

import {
  getReviewImages,
  type ReviewImage,
  type ReviewSubmission,
  reviewCover,
} from "../catalogUpdates";
import { EVIDENCE_KINDS } from "../evidence";

/**
 * Limits what can be typed; the text is trimmed only when it is sent.
 */
const REASON_MAX_LENGTH = 2000;

interface SubmissionReviewProps {
  submission: ReviewSubmission;
  /** Says so when another reviewer was quicker. */
  onDecided: (problem: string | null) => void;
}

/** A cover that waits for a reviewer: only who has seen its photos can decide. */
export function SubmissionReview({ submission, onDecided }: SubmissionReviewProps) {
  const { t } = useTranslation();
  // Empty until the reviewer asks for the photos, so a card that is merely scrolled past loads
  // none.
  const [images, setImages] = useState<ReviewImage[]>([]);
  // The photos are replaced only after the new ones have come: a failed second look shows its
  // error and leaves the earlier photos and the decision in place.
  const look = useAction(async () => setImages(await getReviewImages(submission.id)));
  return (
    <Card>
      <SubmissionFacts submission={submission} />
      {/* Also later: the photos' addresses hold for a few minutes only. */}
      <ButtonRow>
        <Button
          label={t("book.covers.reviewEvidence")}
          variant="secondary"
          size="small"
          onPress={() => void look.run()}
          loading={look.isBusy}
        />
      </ButtonRow>
      <ErrorText message={look.error} />
      {images.length > 0 && (
        <View style={styles.images}>
          {images.map(({ kind, url }) => (
            <ReviewPhoto key={kind} kind={kind} url={url} />
          ))}
        </View>
      )}
      {images.length === EVIDENCE_KINDS.length && (
        <Decision submission={submission} onDecided={onDecided} />
      )}
    </Card>
  );
}

/**
 * One unverified side is enough: a verified edition of an unverified work still needs approval.
 * Both the facts and the decision ask this, so the description is shown exactly when the switch
 * is.
 */
const needsCatalogApproval = (submission: ReviewSubmission) =>
  submission.edition_status !== "verified" || submission.work_status !== "verified";

function SubmissionFacts({ submission }: { submission: ReviewSubmission }) {
  const { t } = useTranslation();
  const format = toBookFormat(submission.format);
  // `useLanguageName` is a hook, so it stays an unconditional argument here and runs on each
  // render, whatever the other details are.
  const details = joinParts(
    submission.publisher,
    submission.published_year?.toString(),
    format && t(`book.format.${format}`),
    useLanguageName(submission.language),
    submission.isbn,
  );
  // Entries may be missing, empty or false; the loop below skips those. They still take up their
  // place in the array, so the place can serve as a key that doesn't shift when another line is
  // absent.
  const lines = [
    submission.authors?.join(", "),
    submission.edition_title,
    submission.edition_name,
    needsCatalogApproval(submission) && submission.description,
    details,
  ];
  return (
    <View style={styles.facts}>
      <ThemedText type="smallBold">{submission.title}</ThemedText>
      {lines.map(
        (line, place) =>
          line && (
            <ThemedText key={place} type="small" themeColor="textSecondary">
              {line}
            </ThemedText>
          ),
      )}
    </View>
  );
}

function ReviewPhoto({ kind, url }: ReviewImage) {
  const { t } = useTranslation();
  // A kind that isn't in the list borrows the label of the front, so that the translation key
  // exists.
  const known = EVIDENCE_KINDS.find((one) => one === kind) ?? "front";
  const label = t(`book.covers.${known}`);
  // Each photo has its own action, so a link that fails to open shows its error under that photo.
  const open = useAction(() => openExternalLink(url));
  return (
    <View style={styles.image}>
      <ThemedText type="small">{label}</ThemedText>
      {/* Small print can only be read in its full size. */}
      <Pressable role="link" aria-label={label} onPress={() => void open.run()}>
        <BookCover url={url} title={label} width={240} />
      </Pressable>
      <ErrorText message={open.error} />
    </View>
  );
}

/**
 * Holds the form and the sending of a decision. It is mounted only with the full set of photos,
 * and its switch and text field are locked while a decision is on its way.
 */
function Decision({ submission, onDecided }: SubmissionReviewProps) {
  const { t } = useTranslation();
  // A row that is scrolled away goes, and comes back with what was typed.
  const form = useForm({
    key: `review ${submission.id}`,
    initial: { reason: "", isCatalogFine: false },
  });
  const { reason, isCatalogFine } = form.values;
  // When approval is needed, the approve button stays disabled until the switch is on. Rejecting
  // doesn't depend on the switch.
  const needsApproval = needsCatalogApproval(submission);
  const decide = useAction(async (decision: "approved" | "rejected") => {
    // A reason of blanks alone becomes empty and can't reject. An approval may go without one.
    const written = reason.trim();
    // Thrown before the request, so nothing is sent; the text appears as `decide.error` above the
    // buttons.
    if (decision === "rejected" && !written) throw new Error(t("book.covers.reasonRequired"));
    // Serves twice: to recognise the failure by its message, and as the text that the parent
    // shows.
    const gone = t("book.covers.draftUnavailable");
    let problem: string | null = null;
    try {
      await reviewCover(submission.id, decision, written, isCatalogFine);
    } catch (error) {
      // Only a submission that is no longer available counts as settled. Every other failure is
      // thrown on, which skips the two steps below: the card stays, with its reason and switch,
      // for another try.
      if (!(error instanceof Error) || error.message !== gone) throw error;
      problem = gone;
    }
    // The form is kept under the submission's key beyond the life of the row, so it has to be
    // cleared explicitly. That comes before `onDecided`, which removes this row.
    form.clear();
    onDecided(problem);
  });
  return (
    <>
      {needsApproval && (
        <SwitchRow
          label={t("book.covers.approveMetadata")}
          isOn={isCatalogFine}
          onChange={(isOn) => form.change({ isCatalogFine: isOn })}
          disabled={decide.isBusy}
        />
      )}
      <TextField
        label={t("book.covers.rejectionReason")}
        {...form.field("reason")}
        maxLength={REASON_MAX_LENGTH}
        multiline
        readOnly={decide.isBusy}
      />
      <ErrorText message={decide.error} />
      <ButtonRow>
        <Button
          label={t("book.covers.approveCover")}
          size="small"
          onPress={() => void decide.run("approved")}
          disabled={decide.isBusy || (needsApproval && !isCatalogFine)}
        />
        <Button
          label={t("book.covers.rejectSubmission")}
          variant="secondary"
          size="small"
          onPress={() => void decide.run("rejected")}
          disabled={decide.isBusy}
        />
      </ButtonRow>
    </>
  );
}

/**
 * Shared by the parts of the card above.
 */
const styles = StyleSheet.create({
  facts: { gap: Spacing.half },
  // Three fit beside each other on a wide page.
  images: { flexDirection: "row", flexWrap: "wrap", rowGap: Spacing.three, columnGap: Spacing.one },
  image: { gap: Spacing.one },
});
