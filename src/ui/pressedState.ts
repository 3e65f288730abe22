import { Platform } from "react-native";

/** For a button that is on or off. Phones tell it as selected, which browsers know of no plain button. */
export function pressedState(isOn: boolean | undefined) {
  return Platform.OS === "web" ? { "aria-pressed": isOn } : { "aria-selected": isOn };
}

/** The same for the row of a list that stands open beside it. */
export function currentState(isOpen: boolean | undefined) {
  return Platform.OS === "web"
    ? { "aria-current": isOpen ? ("true" as const) : undefined }
    : { "aria-selected": isOpen };
}
