/** The frame of a row in a list whose rows change places. Only a browser needs one of its own. */
export const ListCell = undefined;
