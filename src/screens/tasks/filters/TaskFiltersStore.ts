import { localStore } from '~/kernel/storage/localStore';
import { LsStorage } from '~/kernel/storage/LsStorage';
import { sessionStore } from '~/kernel/storage/sessionStore';
import { CurrentUser } from '~/server/session/CurrentUser';
import type { FilterState } from '~/page-framework/filters/FilterDefinition';
import { FilterTreeConst } from '~/page-framework/filters/FilterTreeConst';
import { dayFilters } from './dayFilters';
import { getAvailableFilters } from './REMARKS_FILTER_DEFINITIONS';

type Filters = Readonly<Record<string, FilterState>>;

const { ENABLED } = FilterTreeConst.STATE;

/** Survives a reload of this window. Local storage has the filters of the window that has changed its own last. */
const ofWindow = new LsStorage<{ userId: string; filters: Filters }>('task-filters', sessionStore);

/** The user's task filters, which all task lists and the plan share. */
export class TaskFiltersStoreClass {
  private filters: Filters = {};
  /** The values of the filters that are on. */
  private enabled?: Record<string, unknown>;

  /** Replaces the held filters by those that this user has stored in this window, or else on the device. */
  loadFromLS(): void {
    const userId = CurrentUser.getUserId();
    if (!userId) return this.hold({});
    const own = ofWindow.read();
    this.hold((own?.userId === userId ? own.filters : localStore<Filters>(this.keyOf(userId))) ?? {});
    ofWindow.save({ userId, filters: this.filters });
  }

  saveToLs(): void {
    const userId = CurrentUser.getUserId();
    if (!userId) return;
    localStore(this.keyOf(userId), this.filters);
    ofWindow.save({ userId, filters: this.filters });
  }

  /** Also stores the filters, for the next start. Another window that is open keeps its own. */
  setFilters(filters: Filters): void {
    this.hold(filters);
    this.saveToLs();
  }

  updateFilters(changes: Filters): void {
    this.hold({ ...this.filters, ...changes });
  }

  /**
   * Switches these filters on, and stores them with the others. A push notice that starts the app comes before those
   * are read.
   */
  setFiltersByValues(values: Readonly<Record<string, unknown>>): void {
    this.loadFromLS();
    const changes = Object.entries(values).map(([key, value]) => [key, { state: ENABLED, value }]);
    this.setFilters({ ...this.filters, ...(Object.fromEntries(changes) as Filters) });
  }

  getData(): Filters {
    return this.filters;
  }

  getFilters(): Record<string, unknown> {
    return this.mapFilters(({ value }, key) => currentValue(key, value));
  }

  getStates(): Record<string, number> {
    return this.mapFilters(({ state }) => state);
  }

  /** Writes the values of the filters that are on into `values`. Returns whether any is on. */
  processFiltersValues(values: Record<string, unknown>): boolean {
    Object.assign(values, this.getEnabled());
    return !this.isEmpty();
  }

  isEmpty(): boolean {
    return !Object.keys(this.getEnabled()).length;
  }

  /** At logout. */
  forget(): void {
    ofWindow.clear();
    this.hold({});
  }

  /** Drops what was derived from the filters, such as the bounds of the current day. */
  clearIncludes(): void {
    this.enabled = undefined;
  }

  private getEnabled(): Record<string, unknown> {
    if (!this.enabled) {
      const values = Object.entries(this.getFilters());
      this.enabled = Object.fromEntries(values.filter(([key]) => this.isOn(key)));
    }
    return this.enabled;
  }

  /**
   * One that the panel does not offer now, such as that for archived tasks, would hide tasks and could not be removed.
   */
  private isOn(key: string): boolean {
    return Boolean(this.filters[key]?.state) && getAvailableFilters().some((offered) => offered.key === key);
  }

  private hold(filters: Filters): void {
    this.filters = filters;
    this.clearIncludes();
  }

  private mapFilters<Value>(read: (filter: FilterState, key: string) => Value): Record<string, Value> {
    return Object.fromEntries(Object.entries(this.filters).map(([key, filter]) => [key, read(filter, key)]));
  }

  /** Several people may use one device. */
  private keyOf(userId: string): string {
    return `task-filters-${userId}`;
  }
}

/** The value of a day filter is stored too, but the day may have passed. */
const currentValue = (key: string, value: unknown): unknown =>
  key in dayFilters ? dayFilters[key as keyof typeof dayFilters]() : value;

export const TaskFiltersStore = new TaskFiltersStoreClass();
