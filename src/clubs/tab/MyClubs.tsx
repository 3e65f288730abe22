import { StyleSheet, View } from "react-native";

import { NextMeetingCard, type NextMeetingState } from "@/meetings/NextMeetingCard";
import type { useLoad } from "@/ui/hooks";
import { LoadingOrError } from "@/ui/LoadingOrError";
import { PageList } from "@/ui/PageList";
import { Spacing } from "@/ui/theme";
import { useTheme } from "@/ui/useTheme";

import type { MyClub } from "../clubs";
import { ClubsPlaceholder } from "./ClubsPlaceholder";
import { EmptyClubsCard } from "./EmptyClubsCard";
import { MyClubRow } from "./MyClubRow";

type MyClubsProps = Omit<ReturnType<typeof useLoad<MyClub[]>>, "reload"> &
  Parameters<typeof EmptyClubsCard>[0] & {
    nextMeeting: NextMeetingState;
    /** Reads the tab again, not the clubs alone. */
    reload: () => Promise<unknown>;
  };

/** The clubs in which the reader is, the newest membership first. */
export function MyClubs(props: MyClubsProps) {
  const { data: clubs, nextMeeting, error, isLoading, reload, ...empty } = props;
  const { backgroundElement, border } = useTheme();
  const retry = <LoadingOrError error={isLoading ? null : error} onRetry={() => void reload()} />;
  const lastIndex = (clubs?.length ?? 0) - 1;

  return (
    <PageList
      gap={0}
      data={clubs ?? []}
      keyExtractor={(club) => club.id}
      renderItem={({ item: club, index }) => (
        <View
          style={[
            { backgroundColor: backgroundElement },
            index === 0 && styles.first,
            index > 0 && [styles.divided, { borderTopColor: border }],
            index === lastIndex && styles.last,
          ]}
        >
          <MyClubRow club={club} />
        </View>
      )}
      ListHeaderComponent={
        <>
          {clubs && <NextMeetingCard next={nextMeeting} style={styles.meeting} />}
          {clubs && error && retry}
        </>
      }
      ListEmptyComponent={
        clubs ? <EmptyClubsCard {...empty} /> : error ? retry : <ClubsPlaceholder />
      }
      refreshing={isLoading && clubs !== undefined}
      onRefresh={() => void reload()}
    />
  );
}

const styles = StyleSheet.create({
  meeting: { marginBottom: Spacing.three },
  first: { borderTopLeftRadius: Spacing.three, borderTopRightRadius: Spacing.three },
  last: { borderBottomLeftRadius: Spacing.three, borderBottomRightRadius: Spacing.three },
  divided: { borderTopWidth: StyleSheet.hairlineWidth },
});
