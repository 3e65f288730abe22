export { TabStackLayout as default } from "@/shell/TabStackLayout";

/** Each tab's start page lies at the bottom of its stack, also when a link opens another page. */
export const unstable_settings = {
  books: { anchor: "index" },
  clubs: { anchor: "clubs" },
  discover: { anchor: "discover" },
  messages: { anchor: "messages" },
  profile: { anchor: "profile" },
};
