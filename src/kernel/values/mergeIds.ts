/** Returns the received ids without those that the user has removed from `base`, and with those that he has added. */
export function mergeIds(base: readonly string[], received: readonly string[], local: readonly string[]): string[] {
  const kept = received.filter((id) => local.includes(id) || !base.includes(id));
  const added = local.filter((id) => !base.includes(id));
  return [...new Set([...kept, ...added])];
}
