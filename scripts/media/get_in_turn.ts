/** Returns the item at this position. After the last item, the list starts again with the first one. */
export const getInTurn = <T>(items: readonly T[], position: number): T => items[position % items.length]!
