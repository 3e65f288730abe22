import { showTabStart } from "@/navigation/navigation";

/** Opens the search of the whole catalog. */
export function findBook(): void {
  showTabStart("(discover)", { pathname: "/discover", params: { search: "books" } });
}
