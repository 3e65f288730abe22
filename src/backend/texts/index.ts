import acknowledgements from "./acknowledgements.json";
import addBook from "./addBook.json";
import auth from "./auth.json";
import author from "./author.json";
import blocked from "./blocked.json";
import book from "./book.json";
import books from "./books.json";
import catalogGaps from "./catalogGaps.json";
import charts from "./charts.json";
import chat from "./chat.json";
import clubs from "./clubs.json";
import common from "./common.json";
import crashReports from "./crashReports.json";
import dates from "./dates.json";
import discover from "./discover.json";
import editProfile from "./editProfile.json";
import imports from "./imports.json";
import library from "./library.json";
import notifications from "./notifications.json";
import profile from "./profile.json";
import readingSchedule from "./readingSchedule.json";
import safety from "./safety.json";
import scan from "./scan.json";
import settings from "./settings.json";
import sharedReads from "./sharedReads.json";
import stats from "./stats.json";
import tabs from "./tabs.json";
import updates from "./updates.json";
import welcome from "./welcome.json";
import whatsNew from "./whatsNew.json";

/** Every text of the app, under nested keys: `auth.signIn.submit` stands in auth.json. */
export const EnglishTexts = {
  common,
  books,
  auth,
  tabs,
  library,
  book,
  updates,
  scan,
  addBook,
  discover,
  clubs,
  profile,
  stats,
  safety,
  crashReports,
  dates,
  editProfile,
  settings,
  imports,
  catalogGaps,
  author,
  blocked,
  acknowledgements,
  chat,
  readingSchedule,
  sharedReads,
  notifications,
  welcome,
  whatsNew,
  charts,
};
