// A browser tells a screen reader of each page that it loads, but not of one that takes another's place.

/** A title may still change while its page is being read. */
const SETTLE_MS = 500;
const HEARD_MS = 1000;

const news = document.createElement("div");
news.setAttribute("aria-live", "polite");
news.style.cssText =
  "position:absolute;top:0;width:1px;height:1px;overflow:hidden;clip-path:inset(50%)";
document.body.append(news);

export function announce(text: string): void {
  const line = document.createTextNode(`${text}\n`);
  news.append(line);
  setTimeout(() => line.remove(), HEARD_MS);
}

let heard = document.title;
let timer: ReturnType<typeof setTimeout> | undefined;

function tell(): void {
  if (document.title === heard) return;
  heard = document.title;
  // A tab says its name itself.
  if (document.activeElement?.matches("[role=tab]")) return;
  announce(heard);
}

new MutationObserver(() => {
  clearTimeout(timer);
  timer = setTimeout(tell, SETTLE_MS);
}).observe(document.head, { childList: true, subtree: true, characterData: true });
