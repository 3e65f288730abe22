import Plus from "lucide-react-native/icons/plus";
import { useState } from "react";
import { StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { ClubSectionTitle } from "@/clubs/ClubSectionTitle";
import { Button } from "@/ui/Button";
import { ButtonRow } from "@/ui/ButtonRow";
import { useCounted } from "@/ui/formatLocale";
import { LoadingOrError } from "@/ui/LoadingOrError";
import { PageCard } from "@/ui/PageCard";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";

import { BookPickerSheet } from "./BookPickerSheet";
import { PickRefusal } from "./clubPicks";
import { inOrder } from "./inOrder";
import { MoreNominations } from "./MoreNominations";
import type { Vote } from "./mutations";
import { NominationRow } from "./NominationRow";
import type { ClubPickCandidate } from "./replies";
import type { PickPartProps } from "./useClubPicks";

const FIRST_COUNT = 3;

/** The books that members vote on; each member can add some. */
export function Nominations(part: PickPartProps) {
  const { t } = useTranslation();
  const counted = useCounted();
  const [isWhole, setIsWhole] = useState(false);
  const [isNominating, setIsNominating] = useState(false);
  const [fixedOrder, setFixedOrder] = useState<readonly string[]>([]);
  const { nominations, activeCount, change, vote } = part.picks;
  const { items, error, reload } = nominations;

  const active = inOrder(
    (items ?? []).filter(({ status }) => status === "active"),
    fixedOrder,
    ({ id }) => id,
  );
  const count = Math.max(activeCount, active.length);

  async function voteFor({ id }: ClubPickCandidate, value: Vote | null) {
    // Rows that changed places would bring another book under the next press.
    setFixedOrder(active.map((candidate) => candidate.id));
    try {
      await vote(id, value);
    } catch (failure) {
      if (!(failure instanceof PickRefusal)) throw failure;
      // Staff may have set the book aside: its row is gone by now, and an error in it.
      part.show({ notice: failure.message });
    }
  }

  return (
    <View style={styles.section}>
      <View>
        <ClubSectionTitle title={t("clubs.booksTab.choosing")} />
        <ThemedText themeColor="textSecondary">{t("clubs.picks.voteHint")}</ThemedText>
      </View>
      {(error || !items) && <LoadingOrError error={error} onRetry={() => void reload()} />}
      {items && (
        <PageCard>
          {active.slice(0, isWhole ? undefined : FIRST_COUNT).map((candidate) => (
            <NominationRow
              key={candidate.id}
              {...part}
              candidate={candidate}
              onVote={(value) => voteFor(candidate, value)}
            />
          ))}
          {active.length === 0 && (
            <ThemedText themeColor="textSecondary">{t("clubs.picks.emptyCandidates")}</ThemedText>
          )}
          {isWhole && <MoreNominations list={nominations} />}
        </PageCard>
      )}
      <ButtonRow>
        <Button
          label={t("clubs.picks.nominate")}
          icon={Plus}
          variant="secondary"
          size="small"
          onPress={() => setIsNominating(true)}
        />
        {count > FIRST_COUNT && (
          <Button
            label={
              isWhole
                ? t("clubs.picks.showFewerNominations")
                : t("clubs.picks.allNominations", counted(count))
            }
            variant="ghost"
            size="small"
            onPress={() => setIsWhole(!isWhole)}
          />
        )}
      </ButtonRow>
      {isNominating && (
        <BookPickerSheet
          title={t("clubs.picks.nominate")}
          onPick={async (workId) => {
            await change({ p_action: "nominate", p_payload: { work_id: workId } });
            // Without votes it comes last.
            setIsWhole(true);
          }}
          onClose={() => setIsNominating(false)}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({ section: { gap: Spacing.three } });
