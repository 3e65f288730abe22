import { openPage, showTabStart, useOwnPage } from "@/navigation/navigation";

import { WhatsNewSheet } from "../whatsNew/WhatsNewSheet";
import { ReadTogetherCard } from "./ReadTogetherCard";
import type { FirstRun } from "./useFirstRun";
import { getWelcomeOutcome, type ReadingStyle } from "./welcomeRules";
import { WelcomeSheet } from "./WelcomeSheet";

function showClubsTab(view: "mine" | "people" | "directory") {
  showTabStart("(clubs)", { pathname: "/clubs", params: { view } });
}

/**
 * Leads a reader through the first steps: the welcome, then what is new, and a card that offers to read
 * together. Each ends for good once it is answered, on all their devices.
 */
export function FirstRunPrompts({ firstRun }: { firstRun: FirstRun }) {
  const { welcome, card, cardDismissal, release } = firstRun;
  const page = useOwnPage();

  async function finishWelcome(styles: readonly ReadingStyle[], next?: () => void) {
    // Whoever has gone on meanwhile is led nowhere.
    if (!(await welcome.run(styles)) || !page.isShown()) return;
    const { destination } = getWelcomeOutcome(styles);
    if (destination === "clubs") showClubsTab("mine");
    if (destination === "people") showClubsTab("people");
    next?.();
  }

  return (
    <>
      <WelcomeSheet
        visible={firstRun.showsWelcome}
        isBusy={welcome.isBusy}
        error={welcome.error}
        onContinue={(styles) => void finishWelcome(styles)}
        onImport={() => void finishWelcome([], () => openPage("/profile/import"))}
        onSkip={() => void finishWelcome([])}
      />
      {release && (
        <WhatsNewSheet
          visible={firstRun.showsWhatsNew}
          release={release}
          onDone={firstRun.finishWhatsNew}
        />
      )}
      {card && (
        <ReadTogetherCard
          card={card}
          isBusy={cardDismissal.isBusy}
          error={cardDismissal.error}
          onFindFriends={() => showClubsTab("people")}
          onFindClub={() => showClubsTab("directory")}
          onStartRaft={(workId) => openPage({ pathname: "/read-together/new", params: { workId } })}
          onDismiss={() => void cardDismissal.run()}
        />
      )}
    </>
  );
}
