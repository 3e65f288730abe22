import { useState } from "react";

import { EmptyNote } from "../EmptyNote";
import { InlinePrompt } from "../InlinePrompt";
import { LoadingOrError } from "../LoadingOrError";
import { PoliteNote } from "../PoliteNote";
import { ProgressBar } from "../ProgressBar";
import { UndoBar } from "../UndoBar";
import { LONG_TITLE } from "./samples";

const nothing = () => undefined;

export function Notes() {
  const [isAsking, setIsAsking] = useState(true);
  return (
    <>
      <ProgressBar percent={0} label="Not begun" />
      <ProgressBar percent={42} label="Reading" />
      <ProgressBar percent={64} label="Reading with the club" marks={[20, 45, 80]} isThin />
      <ProgressBar percent={140} label="Done" />
      {isAsking && (
        <InlinePrompt
          message="That is the last page. Mark the book finished?"
          primaryLabel="Mark finished"
          onPrimary={() => setIsAsking(false)}
          secondaryLabel="Not yet"
          onSecondary={() => setIsAsking(false)}
        />
      )}
      <UndoBar message="Removed from your shelf." onUndo={nothing} />
      <UndoBar
        message={`Hidden ${LONG_TITLE}`}
        onUndo={nothing}
        onClose={nothing}
        error="Check your connection and try again."
      />
      <UndoBar message="Added 12 books." detail="3 didn't fit." onUndo={nothing} isUndoing />
      <PoliteNote>Profile saved</PoliteNote>
      <LoadingOrError error={null} onRetry={nothing} />
      <LoadingOrError error="Couldn't load your books." onRetry={nothing} />
      <EmptyNote>No books here yet.</EmptyNote>
    </>
  );
}
