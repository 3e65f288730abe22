import type { KeyboardEvent } from "react";

const listControls = (area: Element) => [
  ...area.querySelectorAll<HTMLElement>("textarea, [tabindex='0']"),
];

/** Tab goes past the message that one is at, or the newest; the arrow keys go to others. */
export const messageKeys = {
  // A text field keeps its keys to itself.
  onKeyDownCapture(event: KeyboardEvent<HTMLElement>) {
    const { key, shiftKey, currentTarget: chat } = event;
    const { activeElement: focused } = document;
    // A menu that stands over the chat tells of its keys here, too.
    if (!focused || !chat.contains(focused)) return;

    // The newest comes first.
    const messages = [...chat.querySelectorAll("[data-testid='message']")];
    const place = messages.findIndex((message) => message.contains(focused));
    let next: HTMLElement | undefined;
    if (key === "Tab") {
      const passed = messages.filter((_, index) => index !== Math.max(place, 0));
      const stops = listControls(chat).filter(
        (control) => !passed.some((message) => message.contains(control)),
      );
      next = stops[stops.findIndex((control) => control === focused) + (shiftKey ? -1 : 1)];
    } else if (place >= 0 && (key === "ArrowUp" || key === "ArrowDown")) {
      const others =
        key === "ArrowUp" ? messages.slice(place + 1) : messages.slice(0, place).reverse();
      next = others.flatMap(listControls)[0];
    }
    if (!next) return;
    event.preventDefault();
    next.focus();
  },
};
