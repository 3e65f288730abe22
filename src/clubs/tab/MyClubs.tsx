import { StyleSheet, View } from "react-native";

import { useAuth } from "@/account/AuthProvider";
import { NextMeetingCard } from "@/meetings/NextMeetingCard";
import type { useLoad } from "@/ui/hooks";
import { LoadingOrError } from "@/ui/LoadingOrError";
import { PageList } from "@/ui/PageList";
import { Spacing } from "@/ui/theme";
import { useTheme } from "@/ui/useTheme";

import type { MyClub } from "../clubs";
import { EmptyClubsCard } from "./EmptyClubsCard";
import { MyClubRow } from "./MyClubRow";

type MyClubsProps = ReturnType<typeof useLoad<MyClub[]>> & Parameters<typeof EmptyClubsCard>[0];

/** The clubs in which the reader is, the newest membership first. */
export function MyClubs({ data: clubs, error, isLoading, reload, ...empty }: MyClubsProps) {
  const { backgroundElement, border } = useTheme();
  const userId = useAuth().session?.user.id;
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
          {userId && <NextMeetingCard userId={userId} style={styles.meeting} />}
          {clubs && error && retry}
        </>
      }
      ListEmptyComponent={clubs ? <EmptyClubsCard {...empty} /> : retry}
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
