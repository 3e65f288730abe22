import { type ReactNode, useState } from "react";
import { StyleSheet, View } from "react-native";

import {
  APPEARANCE_PREFERENCES,
  setAppearancePreference,
  setTextSize,
  TEXT_SIZES,
  useAppearancePreference,
  useTextSize,
} from "../displayPreferences";
import { RaisedSurfaceContext } from "../raisedSurface";
import { Screen } from "../Screen";
import { Spacing } from "../theme";
import { ThemedText } from "../ThemedText";
import { ThemedView } from "../ThemedView";
import { ViewTabs } from "../ViewTabs";
import { Actions } from "./Actions";
import { Books } from "./Books";
import { Choices } from "./Choices";
import { Dialogs } from "./Dialogs";
import { Fields } from "./Fields";
import { Notes } from "./Notes";
import { Texts } from "./Texts";

const toOption = <Value extends string>(value: Value) => ({ value, label: value });

/** Every component in every state, for whoever builds with them. Development builds only. */
export function GalleryScreen() {
  const appearance = useAppearancePreference();
  const textSize = useTextSize();
  const [surface, setSurface] = useState<"page" | "raised">("page");
  const isRaised = surface === "raised";

  return (
    <Screen title="Gallery" maxWidth={1160}>
      <View style={styles.settings}>
        <Setting>
          <ViewTabs
            value={appearance}
            options={APPEARANCE_PREFERENCES.map(toOption)}
            onChange={setAppearancePreference}
          />
        </Setting>
        <Setting>
          <ViewTabs value={textSize} options={TEXT_SIZES.map(toOption)} onChange={setTextSize} />
        </Setting>
        <Setting>
          <ViewTabs
            value={surface}
            options={(["page", "raised"] as const).map(toOption)}
            onChange={setSurface}
          />
        </Setting>
      </View>
      <RaisedSurfaceContext value={isRaised}>
        <ThemedView
          type={isRaised ? "backgroundElement" : "background"}
          style={[styles.sections, isRaised && styles.raised]}
        >
          <Section title="Texts">
            <Texts />
          </Section>
          <Section title="Buttons">
            <Actions />
          </Section>
          <Section title="Fields">
            <Fields />
          </Section>
          <Section title="Choices">
            <Choices />
          </Section>
          <Section title="Books and people">
            <Books />
          </Section>
          <Section title="Notes and progress">
            <Notes />
          </Section>
          <Section title="Menus, sheets and dialogs">
            <Dialogs />
          </Section>
        </ThemedView>
      </RaisedSurfaceContext>
    </Screen>
  );
}

function Setting({ children }: { children: ReactNode }) {
  return <View style={styles.setting}>{children}</View>;
}

function Section({ title, children }: { title: string; children: ReactNode }) {
  return (
    <View style={styles.section}>
      <ThemedText type="subtitle" role="heading" aria-level={2} style={styles.title}>
        {title}
      </ThemedText>
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  settings: { flexDirection: "row", flexWrap: "wrap", gap: Spacing.two },
  setting: { flexGrow: 1, flexBasis: 260 },
  sections: { flexDirection: "row", flexWrap: "wrap", gap: Spacing.five },
  raised: { padding: Spacing.three, borderRadius: Spacing.three },
  section: { flexGrow: 1, flexBasis: 340, maxWidth: "100%", gap: Spacing.three },
  title: { fontSize: 24, lineHeight: 32 },
});
