import { RepositoryCache } from './RepositoryCache';

/** For types whose items lie below one another: what lies below a removed item goes too. */
export class AncestralRepositoryCache extends RepositoryCache {
  override removeByMap(removed?: Readonly<Record<string, unknown>> | null): void {
    const ids = Object.keys(removed ?? {});
    const below = [...this.items.values()].filter(({ ancestry }) => ids.some((id) => String(ancestry).includes(id)));
    this.removeFromCache([...ids, ...below.map(({ id }) => id)]);
  }
}
