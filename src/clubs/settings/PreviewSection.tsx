import ArrowDown from "lucide-react-native/icons/arrow-down";
import ArrowUp from "lucide-react-native/icons/arrow-up";

import { useTranslation } from "@/backend/i18n";
import { CLUB_PICK_LIMITS } from "@/picks/limits";
import { IconButton } from "@/ui/IconButton";
import { ThemedText } from "@/ui/ThemedText";

import {
  buildClubDisplayMutation,
  type ClubPreviewChoice,
  CLUB_PREVIEW_SECTIONS,
  formatClubSettingsList,
  widensClubPreview,
} from "./exposure";
import { ExposureSwitch } from "./ExposureSwitch";
import { ManageDivider, ManageSection } from "./ManageSection";
import type { OwnerSectionProps } from "./OwnerSettings";

const LIST_LIMIT = CLUB_PICK_LIMITS.overviewLists;

/** What signed-in readers see of the club before they join. */
export function PreviewSection({ snapshot: { settings }, editor }: OwnerSectionProps) {
  const { t, i18n } = useTranslation();
  const { has_public_preview: isOn, sections, outsider_list_ids: sharedIds, lists } = settings;
  const shared = sharedIds.flatMap((id) => lists.find((list) => list.id === id) ?? []);
  const others = lists.filter(({ id }) => !sharedIds.includes(id));

  function describe(next: ClubPreviewChoice): string {
    const say = (items: string[], none: string) =>
      items.length > 0 ? formatClubSettingsList(items, i18n.language) : none;
    const shownSections = CLUB_PREVIEW_SECTIONS.filter((section) => next.sections[section]);
    const names = next.outsider_list_ids.map(
      (id) => lists.find((list) => list.id === id)?.name ?? t("clubs.unavailable"),
    );
    return t("clubs.preview.confirm", {
      sections: say(
        shownSections.map((section) => t(`clubs.sections.${section}`)),
        t("clubs.preview.noSections"),
      ),
      lists: say(names, t("clubs.preview.noLists")),
    });
  }

  function change(control: string, changes: Partial<ClubPreviewChoice>) {
    const next = { ...settings, ...changes };
    const question = { message: describe(next), agreeLabel: t("clubs.preview.share") };
    const isWider = widensClubPreview(settings, next);
    editor.change(control, buildClubDisplayMutation(next), isWider ? question : null);
  }

  return (
    <ManageSection title={t("clubs.preview.title")}>
      <ExposureSwitch
        control="preview"
        editor={editor}
        label={t("clubs.preview.enabled")}
        help={t(isOn ? "clubs.preview.onHelp" : "clubs.preview.offHelp")}
        isOn={isOn}
        onChange={(next) => change("preview", { has_public_preview: next })}
      />
      {isOn && (
        <>
          <ManageDivider />
          <Subheading>{t("clubs.preview.sectionsTitle")}</Subheading>
          {CLUB_PREVIEW_SECTIONS.map((section) => {
            const label = t(`clubs.sections.${section}`);
            const isMissing = section === "featured" && settings.featured_mode === "none";
            return (
              <ExposureSwitch
                key={section}
                control={section}
                editor={editor}
                label={label}
                help={isMissing ? t("clubs.preview.featuredNone") : null}
                accessibilityLabel={t("clubs.sections.showInPreview", { section: label })}
                isOn={sections[section]}
                onChange={(next) => change(section, { sections: { ...sections, [section]: next } })}
              />
            );
          })}
        </>
      )}
      {isOn && lists.length > 0 && (
        <>
          <ManageDivider />
          <Subheading>{t("clubs.preview.listsUpTo", { count: LIST_LIMIT })}</Subheading>
          {[...shared, ...others].map(({ id, name, is_enabled: isEnabled }, index) => {
            const isShared = sharedIds.includes(id);
            const canBeShared = isEnabled && sharedIds.length < LIST_LIMIT;
            return (
              <ExposureSwitch
                key={id}
                control={id}
                editor={editor}
                label={name}
                help={isEnabled ? null : t("clubs.preview.listHidden")}
                accessibilityLabel={t("clubs.preview.selectList", { name })}
                isOn={isShared}
                disabled={!isShared && !canBeShared}
                onChange={(next) =>
                  change(id, {
                    outsider_list_ids: next
                      ? [...sharedIds, id]
                      : sharedIds.filter((sharedId) => sharedId !== id),
                  })
                }
              >
                {isShared && shared.length > 1 && (
                  <IconButton
                    icon={index === 0 ? ArrowDown : ArrowUp}
                    label={t(`clubs.sections.${index === 0 ? "moveListDown" : "moveListUp"}`, {
                      name,
                    })}
                    disabled={editor.isLocked}
                    // There are two at most, which change places.
                    onPress={() => change(id, { outsider_list_ids: [...sharedIds].reverse() })}
                    isPlain
                  />
                )}
              </ExposureSwitch>
            );
          })}
        </>
      )}
    </ManageSection>
  );
}

function Subheading({ children }: { children: string }) {
  return (
    <ThemedText type="smallBold" role="heading" aria-level={3}>
      {children}
    </ThemedText>
  );
}
