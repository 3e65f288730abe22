import { useLocalSearchParams } from "expo-router";
import { useState } from "react";

import { useAuth } from "@/account/AuthProvider";
import { useTranslation } from "@/backend/i18n";
import { useAskedFor } from "@/navigation/useAskedFor";
import { EmptyNote } from "@/ui/EmptyNote";
import { LoadingOrError } from "@/ui/LoadingOrError";
import { PoliteNote } from "@/ui/PoliteNote";
import { Screen } from "@/ui/Screen";

import { ClubFromRaftForm } from "./ClubFromRaftForm";
import { JoinCard } from "./JoinCard";
import { PlaceCard } from "./PlaceCard";
import { PlaceEditor } from "./PlaceEditor";
import { RaftBook } from "./RaftBook";
import { RaftOptions } from "./RaftOptions";
import { RaftReaders } from "./RaftReaders";
import { ReadingScheduleCard } from "./ReadingScheduleCard";
import { useRaftPage } from "./useRaftPage";

export function SharedReadScreen() {
  const { t } = useTranslation();
  const { sharedReadId } = useLocalSearchParams<{ sharedReadId: string }>();
  const userId = useAuth().session?.user.id;
  const [isEditing, setIsEditing] = useAskedFor("updatePlace");

  return (
    <Screen>
      {userId ? (
        <SharedReadView
          key={`${sharedReadId} ${userId}`}
          sharedReadId={sharedReadId}
          isEditing={isEditing}
          setIsEditing={setIsEditing}
        />
      ) : (
        <EmptyNote>{t("profile.guest")}</EmptyNote>
      )}
    </Screen>
  );
}

interface SharedReadViewProps {
  sharedReadId: string;
  isEditing: boolean;
  setIsEditing: (isEditing: boolean) => void;
}

/** A raft or a club read: where everybody is in the book, and the way into their discussion. */
function SharedReadView({ sharedReadId, isEditing, setIsEditing }: SharedReadViewProps) {
  const { t } = useTranslation();
  const page = useRaftPage(sharedReadId);
  const [isMakingClub, setIsMakingClub] = useState(false);
  const { data, error } = page;

  if (!data) {
    return data === null && !error ? (
      <EmptyNote>{t("sharedReads.missing")}</EmptyNote>
    ) : (
      <LoadingOrError error={error} onRetry={() => void page.reload()} />
    );
  }
  const { read } = data;
  const hasJoined = read.myJoinedAt !== null;
  const isEditorOpen = isEditing && hasJoined && !read.endedAt;
  return (
    <>
      <RaftOptions page={page} read={read} onMakeClub={() => setIsMakingClub(true)} />
      {error && <LoadingOrError error={error} onRetry={() => void page.reload()} />}
      <RaftBook read={read} />
      {isMakingClub && read.myRole === "host" && !read.club && (
        <ClubFromRaftForm read={read} onClose={() => setIsMakingClub(false)} />
      )}
      {hasJoined ? (
        <PlaceCard
          data={data}
          isEditing={isEditorOpen}
          onEdit={() => {
            page.setNotice(null);
            setIsEditing(true);
          }}
        />
      ) : (
        <JoinCard page={page} read={read} />
      )}
      {isEditorOpen && <PlaceEditor page={page} data={data} onClose={() => setIsEditing(false)} />}
      <PoliteNote>{page.notice}</PoliteNote>
      {read.club && read.sections.length > 0 && <ReadingScheduleCard page={page} data={data} />}
      <RaftReaders data={data} />
    </>
  );
}
