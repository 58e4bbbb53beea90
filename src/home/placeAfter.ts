/**
 * The ids with one of them right behind the one above it, or first without one above. Those that are hidden at the moment
 * stay behind the same ones as before.
 */
export function placeAfter<Id>(ids: readonly Id[], id: Id, above: Id | undefined): Id[] {
  const others = ids.filter((other) => other !== id)
  return others.toSpliced(others.findIndex((other) => other === above) + 1, 0, id)
}
