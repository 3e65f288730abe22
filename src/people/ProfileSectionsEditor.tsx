/*
 * Lets the reader choose the sections of their profile: a showcase with a title of its own and one
 * featured list with its look. The form holds a flattened copy of the stored settings, in which a
 * switch and a list id stand for the single nullable featuredListId. Saving turns that back,
 * merges the changes into freshly read settings, writes the whole set and hands it to the parent.
 * The list chooser keeps no choice itself, just whether its menu is open, and reports the id
 * picked.
 */
import ChevronDown from "lucide-react-native/icons/chevron-down";
import LayoutGrid from "lucide-react-native/icons/layout-grid";
import LibraryBig from "lucide-react-native/icons/library-big";
import { useState } from "react";
import { Pressable, StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import type { BookList } from "@/library/bookLists";
import { ActionMenu } from "@/ui/ActionMenu";
import { Button } from "@/ui/Button";
import { ChipChoice } from "@/ui/ChipChoice";
import { ErrorText } from "@/ui/ErrorText";
import { PoliteNote } from "@/ui/PoliteNote";
import { SwitchRow } from "@/ui/SwitchRow";
import { TextField } from "@/ui/TextField";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { useForm } from "@/ui/useForm";
import { useTheme } from "@/ui/useTheme";

import {
  cleanShowcaseTitle,
  isValidShowcaseTitle,
  SHOWCASE_TITLE_MAX_LENGTH,
} from "./profileRules";
import {
  getMyProfileSections,
  type ProfileSections,
  setMyProfileSections,
  SHELF_LOOKS,
} from "./profileSections";

/**
 * Needs an entry for each of SHELF_LOOKS, as the chips look up their icon by that name.
 */
const LOOK_ICONS = { spines: LibraryBig, covers: LayoutGrid };

interface ProfileSectionsEditorProps {
  stored: ProfileSections;
  lists: readonly BookList[];
  /**
   * Gets the complete settings as written, including fields that were read again just before and
   * not changed here.
   */
  onSaved: (saved: ProfileSections) => void;
}

/** What the reader's profile shows near its top. */
export function ProfileSectionsEditor({ stored, lists, onSaved }: ProfileSectionsEditorProps) {
  const { t } = useTranslation();
  // Not reset by later edits. The note at the bottom also asks whether the form is dirty, which
  // hides it while there are unsaved changes.
  const [isSaved, setIsSaved] = useState(false);
  // Comes back as chosen when the list is shown again.
  const [lastListId, setLastListId] = useState(stored.featuredListId);
  // The text field needs a string, so a null title becomes an empty one. The switch is derived
  // from whether a list id is stored. When none is, the last saved choice fills in: after saving
  // list "a" and then saving with the switch off, the stored id is null but the chooser still
  // offers "a" when switched on.
  const form = useForm({
    key: "profile sections",
    initial: {
      ...stored,
      showcaseTitle: stored.showcaseTitle ?? "",
      isListShown: stored.featuredListId !== null,
      featuredListId: stored.featuredListId ?? lastListId,
    },
    // Reads, merges, then writes, in that order. A failure in the read or the write leaves by
    // exception, before the parent is told of anything.
    async send({ values, changes }) {
      // The three fields that need converting are taken out, and the rest can be spread as they
      // are. The switch in particular exists in the form alone and must not end up among the
      // stored settings.
      const { showcaseTitle, isListShown, featuredListId, ...others } = changes;
      // Switch and id together make up one stored value, so a change to either means working it
      // out again. With the list "a" stored, switching off gives null; switching on again with "a"
      // chosen gives "a". A chosen id that is no longer among the lists gives null too. If neither
      // changed, the freshly read id is kept.
      const hasOtherList = isListShown !== undefined || featuredListId !== undefined;
      const saved = {
        // All are stored together, and another device may have changed the others since they were read.
        ...(await getMyProfileSections()),
        ...others,
        ...(showcaseTitle !== undefined && { showcaseTitle: cleanShowcaseTitle(showcaseTitle) }),
        ...(hasOtherList && { featuredListId: (values.isListShown && chosenList?.id) || null }),
      };
      await setMyProfileSections(saved);
      // Remembers the id from the form rather than the stored one, which is null when the list was
      // switched off.
      setLastListId(values.featuredListId);
      onSaved(saved);
    },
    // Drops the edits once they are stored, so that the form no longer counts as dirty and the
    // note can show.
    onSent() {
      form.clear();
      setIsSaved(true);
    },
  });
  const { values: sections, change } = form;
  const { showcaseTitle: title, isListShown, isShowcaseShown, featuredListLook } = sections;

  // Undefined when nothing is chosen or the list is gone. The send function above uses this
  // constant as well, which works because it runs on submit, after the render has defined it.
  const chosenList = lists.find((list) => list.id === sections.featuredListId);
  const isTitleValid = isValidShowcaseTitle(title);
  // A switched-on list must be one that exists. The exception is a reader without lists, who has
  // nothing to choose from and must still be able to save the other settings.
  const canSave = isTitleValid && (!isListShown || chosenList !== undefined || lists.length === 0);

  // Fills the limit into both the help and the error text. The field itself accepts 10 characters
  // more, so that a title slightly too long is met with the explanation instead of being cut off
  // while typing.
  const titleLimit = { count: SHOWCASE_TITLE_MAX_LENGTH };
  return (
    <View style={styles.section}>
      <ThemedText type="smallBold" role="heading">
        {t("editProfile.sections.title")}
      </ThemedText>
      <SwitchRow
        label={t("editProfile.sections.showcaseShown")}
        help={t("editProfile.sections.showcaseHelp")}
        isOn={isShowcaseShown}
        onChange={(isShown) => change({ isShowcaseShown: isShown })}
      />
      {isShowcaseShown && (
        <TextField
          label={t("editProfile.sections.showcaseTitle")}
          placeholder={t("profile.favorites.title")}
          {...form.field("showcaseTitle")}
          maxLength={SHOWCASE_TITLE_MAX_LENGTH + 10}
          helperText={
            isTitleValid
              ? t("editProfile.sections.showcaseTitleHelp", titleLimit)
              : t("editProfile.sections.titleTooLong", titleLimit)
          }
          helperTone={isTitleValid ? "neutral" : "danger"}
        />
      )}
      <SwitchRow
        label={t("editProfile.sections.listShown")}
        help={t("editProfile.sections.listHelp")}
        isOn={isListShown}
        onChange={(isShown) => change({ isListShown: isShown })}
      />
      {isListShown && lists.length === 0 && (
        <ThemedText type="small" themeColor="textSecondary">
          {t("editProfile.sections.noLists")}
        </ThemedText>
      )}
      {isListShown && lists.length > 0 && (
        <>
          <ListChooser
            lists={lists}
            chosenList={chosenList}
            onChoose={(featuredListId) => change({ featuredListId })}
          />
          <View style={styles.field}>
            <ThemedText type="small">{t("editProfile.sections.look")}</ThemedText>
            <ChipChoice
              label={t("editProfile.sections.look")}
              options={SHELF_LOOKS}
              nameOf={(look) => t(`editProfile.sections.looks.${look}`)}
              iconOf={(look) => LOOK_ICONS[look]}
              value={featuredListLook}
              onChange={(look) => change({ featuredListLook: look })}
            />
          </View>
          {chosenList && (chosenList.audience === "only_me" || chosenList.isTakenDown) && (
            <ThemedText type="small" themeColor="textSecondary">
              {t("editProfile.sections.listPrivate")}
            </ThemedText>
          )}
        </>
      )}
      <Button
        label={t("editProfile.sections.save")}
        loading={form.isBusy}
        disabled={!canSave}
        onPress={form.submit}
      />
      <PoliteNote>{isSaved && !form.isDirty ? t("editProfile.sections.saved") : null}</PoliteNote>
      <ErrorText message={form.error} />
    </View>
  );
}

interface ListChooserProps {
  lists: readonly BookList[];
  /**
   * Undefined makes the button show the prompt and leaves all menu entries unselected.
   */
  chosenList: BookList | undefined;
  onChoose: (listId: string) => void;
}

/**
 * A list that has been taken down is described as visible to its owner alone, whatever its own
 * audience says. The editor's note below the chooser treats the two cases alike.
 */
function ListChooser({ lists, chosenList, onChoose }: ListChooserProps) {
  const { t } = useTranslation();
  const palette = useTheme();
  const [isOpen, setIsOpen] = useState(false);
  const prompt = t("editProfile.sections.chooseList");

  return (
    <>
      <Pressable
        role="button"
        aria-label={
          chosenList ? t("editProfile.sections.listChosen", { name: chosenList.name }) : prompt
        }
        onPress={() => setIsOpen(true)}
        style={({ pressed }) => [
          styles.chooser,
          { backgroundColor: palette.backgroundElement },
          pressed && styles.pressed,
        ]}
      >
        <ThemedText numberOfLines={1} style={styles.chosenName}>
          {chosenList?.name ?? prompt}
        </ThemedText>
        <ChevronDown size={20} color={palette.textSecondary} />
      </Pressable>
      <ActionMenu
        visible={isOpen}
        title={prompt}
        onClose={() => setIsOpen(false)}
        actions={lists.map((list) => ({
          label: list.name,
          description: t(
            `library.lists.sharing.state.${list.isTakenDown ? "only_me" : list.audience}`,
          ),
          isSelected: list.id === chosenList?.id,
          // Closes the menu and passes the id on; the new name appears once the parent renders
          // again with the chosen list.
          onPress: () => {
            setIsOpen(false);
            onChoose(list.id);
          },
        }))}
      />
    </>
  );
}

/**
 * The chosen name takes the free width, which keeps the arrow at the right edge however short the
 * name is.
 */
const styles = StyleSheet.create({
  section: { gap: Spacing.three, marginTop: Spacing.three },
  field: { gap: Spacing.one },
  chooser: {
    minHeight: 48,
    flexDirection: "row",
    alignItems: "center",
    gap: Spacing.two,
    paddingHorizontal: Spacing.three,
    borderRadius: Spacing.two,
  },
  chosenName: { flex: 1 },
  pressed: { opacity: 0.7 },
});
