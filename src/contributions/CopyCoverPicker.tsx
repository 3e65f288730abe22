import { useState } from "react";
import { StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { type Edition, getEditionCoverPage, getPrivateNotice, isPrivate } from "@/catalog/editions";
import { EditionOption } from "@/catalog/EditionOption";
import { useEditions } from "@/catalog/useEditions";
import { useEditionTexts } from "@/catalog/useEditionTexts";
import { type BookFormat, toBookFormat } from "@/library/formats";
import { Button } from "@/ui/Button";
import { DOUBLE_TAP_MS } from "@/ui/doubleTap";
import { ErrorText } from "@/ui/ErrorText";
import { useDebounced, usePagedList } from "@/ui/hooks";
import { LoadingOrError } from "@/ui/LoadingOrError";
import { OptionBox } from "@/ui/OptionBox";
import type { useKeptInView } from "@/ui/PageScroll";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";

import type { CopyCoverSetting } from "./copyCovers";
import { CoverTile } from "./CoverTile";

interface CopyCoverPickerProps {
  workId: string;
  value: CopyCoverSetting;
  /** The one that is set; undefined until it is read. */
  edition: Edition | null | undefined;
  /** A change of the edition brings its format along. */
  onChange: (setting: CopyCoverSetting, format?: BookFormat | null) => void;
  /** The reader's edition isn't listed. */
  onPropose: () => void;
  /** For the part that says which edition it is. */
  editionView: ReturnType<typeof useKeptInView>;
}

/** A copy's edition with the cover that the catalog has for it. */
export function toPlainSetting(editionId: string | null): CopyCoverSetting {
  return { editionId, coverId: null, coverSelection: "common" };
}

/** Says which edition a copy is of, and which cover stands for it. */
export function CopyCoverPicker(props: CopyCoverPickerProps) {
  const { workId, value, edition, onChange, onPropose, editionView } = props;
  const { t } = useTranslation();
  const [isChoosing, setIsChoosing] = useState(false);
  const editions = useEditions(workId);
  const isRead = editions.items !== undefined || editions.error !== null;
  // The list takes the button's place, and the focus with it, but not the second press of a double tap.
  const isOpen = isChoosing && isRead;
  const isSettled = useDebounced(isOpen, DOUBLE_TAP_MS);

  return (
    <View style={styles.picker}>
      <View {...editionView} style={styles.picker}>
        <View>
          <ThemedText type="smallBold">{t("book.copyVersion.title")}</ThemedText>
          <ThemedText type="small" themeColor="textSecondary">
            {t("book.copyVersion.help")}
          </ThemedText>
        </View>
        {edition ? (
          <CurrentEdition edition={edition} />
        ) : (
          value.editionId === null && <ThemedText>{t("book.copyVersion.none")}</ThemedText>
        )}
      </View>
      {isOpen ? (
        <EditionChoice
          editions={editions}
          editionId={value.editionId}
          onChoose={(chosen) => {
            if (!isSettled) return;
            onChange(toPlainSetting(chosen?.id ?? null), toBookFormat(chosen?.format));
            setIsChoosing(false);
          }}
          onPropose={onPropose}
          onClose={() => setIsChoosing(false)}
        />
      ) : (
        <Button
          label={t(value.editionId ? "book.copyVersion.change" : "book.copyVersion.choose")}
          variant="secondary"
          size="small"
          onPress={() => setIsChoosing(true)}
          loading={isChoosing}
        />
      )}
      <CoverChoice key={value.editionId} value={value} onChange={onChange} />
    </View>
  );
}

function CurrentEdition({ edition }: { edition: Edition }) {
  const { t } = useTranslation();
  const { description } = useEditionTexts(edition);
  return (
    <View>
      <ThemedText>{description}</ThemedText>
      {isPrivate(edition) && (
        <ThemedText type="small" themeColor="textSecondary">
          {t(getPrivateNotice(edition))}
        </ThemedText>
      )}
    </View>
  );
}

interface EditionChoiceProps {
  editions: ReturnType<typeof useEditions>;
  editionId: string | null;
  onChoose: (edition: Edition | null) => void;
  onPropose: () => void;
  onClose: () => void;
}

function EditionChoice(props: EditionChoiceProps) {
  const { editions, editionId, onChoose, onPropose, onClose } = props;
  const { t } = useTranslation();
  return (
    <>
      {editions.items ? (
        <View role="radiogroup" aria-label={t("book.copyVersion.title")} style={styles.options}>
          {editions.items.map((edition) => (
            <EditionOption
              key={edition.id}
              edition={edition}
              isSelected={edition.id === editionId}
              onPress={() => onChoose(edition)}
            />
          ))}
          <OptionBox
            label={t("book.copyVersion.none")}
            isSelected={editionId === null}
            onPress={() => onChoose(null)}
          />
        </View>
      ) : (
        <LoadingOrError
          error={editions.isLoading ? null : editions.error}
          onRetry={() => void editions.reload()}
        />
      )}
      {editions.hasMore && (
        <Button
          label={t("book.covers.loadMore")}
          variant="secondary"
          size="small"
          onPress={() => void editions.loadMore()}
          loading={editions.isLoadingMore}
        />
      )}
      <ErrorText message={editions.moreError} />
      <Button
        label={t("book.copyVersion.add")}
        variant="secondary"
        size="small"
        onPress={onPropose}
      />
      <Button label={t("book.copyVersion.hide")} variant="ghost" size="small" onPress={onClose} />
    </>
  );
}

/** One of the edition's covers, the book's usual one, or none. */
function CoverChoice({ value, onChange }: Pick<CopyCoverPickerProps, "value" | "onChange">) {
  const { t } = useTranslation();
  const { editionId, coverId, coverSelection } = value;
  const [hasRefusedAll, setHasRefusedAll] = useState(false);
  const covers = usePagedList(
    async (loaded: readonly { id: string; url: string }[]) =>
      editionId
        ? getEditionCoverPage(editionId, loaded.at(-1)?.id ?? null)
        : { items: [], hasMore: false },
    ({ id }) => id,
    [editionId],
    { fallback: t("book.covers.loadMoreCoversFailed") },
  );
  const hasCovers = Boolean(covers.items?.length);
  const chooseWithout = (selection: "common" | "none") =>
    onChange({ editionId, coverId: null, coverSelection: selection });

  return (
    <View role="radiogroup" aria-label={t("book.covers.title")} style={styles.picker}>
      <ThemedText type="smallBold">{t("book.covers.title")}</ThemedText>
      {!covers.items && (
        <LoadingOrError
          // The list's own text speaks of more covers.
          error={covers.isLoading ? null : t("common.genericError")}
          onRetry={() => void covers.reload()}
        />
      )}
      {hasCovers && (
        <View style={styles.tiles}>
          {covers.items?.map(({ id, url }, index) => (
            <CoverTile
              key={id}
              url={url}
              title={t("book.covers.title")}
              label={t("book.covers.choose", { number: index + 1 })}
              width={80}
              isCurrent={coverSelection === "selected" && id === coverId}
              onPress={() => {
                setHasRefusedAll(false);
                onChange({ editionId, coverId: id, coverSelection: "selected" });
              }}
            />
          ))}
        </View>
      )}
      {covers.hasMore && (
        <Button
          label={t("book.covers.loadMoreCovers")}
          variant="secondary"
          size="small"
          onPress={() => void covers.loadMore()}
          loading={covers.isLoadingMore}
        />
      )}
      <ErrorText message={covers.moreError} />
      {hasRefusedAll && coverSelection === "common" && (
        <ThemedText type="small" themeColor="textSecondary" role="status" aria-live="polite">
          {t("book.covers.noneOfTheseNote")}
        </ThemedText>
      )}
      {!hasRefusedAll && hasCovers && (
        <Button
          label={t("book.covers.noneOfThese")}
          variant="ghost"
          size="small"
          onPress={() => {
            setHasRefusedAll(true);
            chooseWithout("common");
          }}
        />
      )}
      <View style={styles.options}>
        <OptionBox
          label={t("book.covers.useCommon")}
          isSelected={coverSelection === "common"}
          onPress={() => chooseWithout("common")}
        />
        <OptionBox
          label={t("book.covers.noCover")}
          isSelected={coverSelection === "none"}
          onPress={() => chooseWithout("none")}
        />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  picker: { gap: Spacing.two + Spacing.one },
  options: { gap: Spacing.two },
  tiles: { flexDirection: "row", flexWrap: "wrap", gap: Spacing.two },
});
