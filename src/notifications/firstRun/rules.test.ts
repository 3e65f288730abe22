import {
  getWhatsNewTipsForWelcome,
  shouldShowWhatsNew,
  WHATS_NEW,
  whatsNewTip,
} from "../whatsNew/releases";
import {
  getReadTogetherCard,
  getWelcomeOutcome,
  needsCurrentBook,
  type ReadingStyle,
} from "./welcomeRules";
import { parseWelcomeState, type WelcomeState } from "./welcomeState";

const welcomed: WelcomeState = {
  welcomeSeen: true,
  cardDismissed: false,
  hasFriends: false,
  hasClubs: false,
  hasSharedRead: false,
  whatsNewSeen: 0,
};
const book = { workId: "emma", title: "Emma" };

test.each<[ReadingStyle[], string, boolean]>([
  [[], "books", false],
  [["solo"], "books", true],
  [["solo", "friends"], "people", false],
  [["friends", "club"], "clubs", false],
  [["solo", "club"], "clubs", false],
])("a reader of the styles %j is led to %s", (styles, destination, isAlone) => {
  expect(getWelcomeOutcome(styles)).toEqual({
    destination,
    turnsOffSocialActivity: isAlone,
    dismissesCard: isAlone,
  });
});

test("a state is taken only when it is whole", () => {
  expect(parseWelcomeState(welcomed)).toEqual(welcomed);
  expect(parseWelcomeState({ ...welcomed, hasClubs: undefined })).toBeNull();
  expect(parseWelcomeState({ ...welcomed, welcomeSeen: "true" })).toBeNull();
  expect(parseWelcomeState(null)).toBeNull();
  for (const whatsNewSeen of [-1, 1.5, "2", undefined, 2 ** 53]) {
    expect(parseWelcomeState({ ...welcomed, whatsNewSeen })?.whatsNewSeen).toBeNull();
  }
});

test("the card offers a read of the current book to those with friends, others to find some", () => {
  const withFriends = { ...welcomed, hasFriends: true };
  expect(getReadTogetherCard(welcomed, book)).toEqual({ kind: "find" });
  expect(getReadTogetherCard(withFriends, book)).toEqual({ kind: "raft", book });
  expect(getReadTogetherCard(withFriends, null)).toBeNull();
  expect([needsCurrentBook(welcomed), needsCurrentBook(withFriends)]).toEqual([false, true]);
  for (const end of [{ welcomeSeen: false }, { cardDismissed: true }, { hasSharedRead: true }]) {
    expect(getReadTogetherCard({ ...withFriends, ...end }, book)).toBeNull();
    expect(needsCurrentBook({ ...withFriends, ...end })).toBe(false);
  }
});

test("news is for those who knew the app before, and have yet to see the latest", () => {
  const latest = Math.max(...WHATS_NEW.map(({ id }) => id));
  const isNews = (changes: Partial<WelcomeState>) =>
    shouldShowWhatsNew({ ...welcomed, ...changes });
  expect(isNews({ whatsNewSeen: latest - 1 })).toBe(true);
  expect(isNews({ whatsNewSeen: latest })).toBe(false);
  expect(isNews({ whatsNewSeen: null })).toBe(false);
  expect(isNews({ welcomeSeen: false })).toBe(false);
  expect(getWhatsNewTipsForWelcome(welcomed)).toEqual([whatsNewTip(latest)]);
  expect(getWhatsNewTipsForWelcome({ ...welcomed, whatsNewSeen: latest })).toEqual([]);
});
