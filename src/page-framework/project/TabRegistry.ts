import { Broadcast } from '~/kernel/base/Broadcast';
import type { EventBus } from '~/kernel/base/EventBus';
import { RouteCommanderEvents } from '~/vocabulary/events/pages/RouteCommanderEvents';
import type { PageId } from '~/vocabulary/PageId';
import { Route } from '../router/Route';
import { ProjectBack } from './ProjectBack';

export interface RoutedTab {
  updateList(): unknown;
  onRouteChanged?(): void;
}

interface Entry {
  tab: RoutedTab;
  pageId: PageId;
  onChanged?: () => void;
}

/** Reloads the list of a project's page when the project or folder in the address changes. */
export class TabRegistry {
  private readonly entries: Entry[] = [];
  private lastRefreshed?: RoutedTab;

  constructor(
    /** Read from the address, whose arguments are removed while this page is still current. */
    private readonly getCurrentPageId = (): string | undefined => Route.getFieldValueByIndex(0),
    private readonly leave = ProjectBack.goToDashboard,
  ) {}

  add(tab: RoutedTab, pageId: PageId, onChanged?: () => void): void {
    this.entries.push({ tab, pageId, onChanged });
  }

  install(bus: EventBus = Broadcast): void {
    bus.on([RouteCommanderEvents.onSets, RouteCommanderEvents.onChanged], ({ alias, keys }) => {
      if ('pj' in keys || 'fd' in keys) this.refresh(alias);
    });
    bus.on(RouteCommanderEvents.onRemoved, ({ alias, keys }) => {
      if ('fd' in keys) this.refresh(alias);
      else if ('pj' in keys && this.find(alias) && alias === this.getCurrentPageId()) this.leave();
    });
  }

  private find(pageId?: PageId): Entry | undefined {
    return this.entries.find((entry) => entry.pageId === pageId);
  }

  private refresh(pageId?: PageId): void {
    const entry = this.find(pageId);
    if (!entry) return;
    // A page that has just been opened loads its list in `onSwitchEnd`.
    if (entry.tab === this.lastRefreshed) entry.tab.updateList();
    this.lastRefreshed = entry.tab;
    entry.tab.onRouteChanged?.();
    entry.onChanged?.();
  }
}
