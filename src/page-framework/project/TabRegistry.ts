import { Broadcast } from '~/kernel/base/Broadcast';
import type { EventBus } from '~/kernel/base/EventBus';
import { RouteCommanderEvents } from '~/vocabulary/events/RouteCommanderEvents';
import { Navigation } from '../pages/Navigation';
import type { RouteChange } from '../router/RouteCommander';
import { ProjectBack } from './ProjectBack';

export interface RoutedTab {
  updateList(): unknown;
  onRouteChanged?(): void;
}

interface Entry {
  tab: RoutedTab;
  pageId: string;
  onChanged?: () => void;
}

/** Has the list of a project's page follow the project and the folder of the address. */
export class TabRegistry {
  private readonly entries: Entry[] = [];
  private lastRefreshed?: RoutedTab;

  constructor(
    private readonly getCurrentPageId = () => Navigation.getCurrentPage()?.id,
    private readonly leave = ProjectBack.goToDashboard,
  ) {}

  add(tab: RoutedTab, pageId: string, onChanged?: () => void): void {
    this.entries.push({ tab, pageId, onChanged });
  }

  install(bus: EventBus = Broadcast): void {
    bus.on([RouteCommanderEvents.onSets, RouteCommanderEvents.onChanged], ({ alias, keys }: RouteChange) => {
      if ('pj' in keys || 'fd' in keys) this.refresh(alias);
    });
    bus.on(RouteCommanderEvents.onRemoved, ({ alias, keys }: RouteChange) => {
      if ('fd' in keys) this.refresh(alias);
      else if ('pj' in keys && this.find(alias) && alias === this.getCurrentPageId()) this.leave();
    });
  }

  private find(pageId?: string): Entry | undefined {
    return this.entries.find((entry) => entry.pageId === pageId);
  }

  private refresh(pageId?: string): void {
    const entry = this.find(pageId);
    if (!entry) return;
    // A page that the user has just come to loads by itself.
    if (entry.tab === this.lastRefreshed) entry.tab.updateList();
    this.lastRefreshed = entry.tab;
    entry.tab.onRouteChanged?.();
    entry.onChanged?.();
  }
}
