/** First the items with an id in `order`, then the others as they come. */
export function inOrder<Item>(
  items: readonly Item[],
  order: readonly string[],
  idOf: (item: Item) => string,
): Item[] {
  const placeOf = (item: Item) => {
    const place = order.indexOf(idOf(item));
    return place < 0 ? order.length : place;
  };
  return [...items].sort((one, other) => placeOf(one) - placeOf(other));
}
