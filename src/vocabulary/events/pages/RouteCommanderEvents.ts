import { busEvent, eventTable } from '../../eventTable';
import type { PageId } from '../../PageId';

export interface RouteChange {
  /** The page that is open. */
  alias: PageId | undefined;
  /** The value of each argument concerned; true for a removed one. */
  keys: Readonly<Record<string, string | undefined | true>>;
}

/** Arguments of the address. */
export const RouteCommanderEvents = eventTable('route-commander', {
  onSets: busEvent<[change: RouteChange]>(),
  onChanged: busEvent<[change: RouteChange]>(),
  onRemoved: busEvent<[change: RouteChange]>(),
});
