import { Broadcast } from '~/kernel/base/Broadcast';
import { onEvents } from '~/kernel/base/onEvents';
import type { Release } from '~/kernel/base/Release';
import type { Elements } from '~/page-framework/dom/dom';
import { FiltersPanelClass } from '~/page-framework/filters/FiltersPanelClass';
import { FilterTreeConst } from '~/page-framework/filters/FilterTreeConst';
import { AppStoreModeEvents } from '~/vocabulary/events/AppStoreModeEvents';
import { ConfigProcessingEvents } from '~/vocabulary/events/ConfigProcessingEvents';
import { RemarksFiltersEvents } from '~/vocabulary/events/pages/RemarksFiltersEvents';
import { FiltersTaskRule } from '../../usage-tracking/filterRules';
import { getAvailableFilters } from './REMARKS_FILTER_DEFINITIONS';
import { TaskFiltersStore } from './TaskFiltersStore';

/** The filter panel of a task list. All task lists share the filters of `TaskFiltersStore`. */
export class RemarksFiltersClass {
  private readonly panel = new FiltersPanelClass();

  init(): void {
    this.panel.init({
      availableFilters: getAvailableFilters(),
      onChange: () => this.announceChange(),
      onRemove: (key, value) => FiltersTaskRule.logDisableTaskFilter(key, value, FilterTreeConst.STATE.DISABLED),
    });
  }

  prepareContent(content: Elements): void {
    this.panel.prepareContent(content);
  }

  hide(): void {
    this.panel.hideContent();
  }

  show(): void {
    this.panel.showContent();
  }

  /** While the list is shown: keeps the offered filters in step with the mode of the store and the configuration. */
  enable(): Release {
    this.updateAvailable();
    return onEvents([AppStoreModeEvents.onSet, ConfigProcessingEvents._onDone], () => this.updateAvailable());
  }

  /** Shows what the store holds: another list, a push notice or the plan may have changed it, and days pass. */
  fullRead(): void {
    TaskFiltersStore.clearIncludes();
    this.panel.updateFilters(TaskFiltersStore.getData());
  }

  /** Stores the filters of the panel. Returns whether that changes anything. */
  saveFilters(): boolean {
    const filters = this.panel.getAllFilters();
    const held = TaskFiltersStore.getData();
    const isChanged = Object.entries(filters).some(([key, { state, value }]) => {
      const isOn = Boolean(held[key]?.state);
      return Boolean(state) !== isOn || (isOn && held[key]!.value !== value);
    });
    if (isChanged) TaskFiltersStore.setFilters({ ...held, ...filters });
    return isChanged;
  }

  private updateAvailable(): void {
    this.panel.setAvailableFilters(getAvailableFilters());
    this.panel.updateFilters(TaskFiltersStore.getData());
  }

  private announceChange(): void {
    if (!this.saveFilters()) return;
    for (const [key, { state, value }] of Object.entries(this.panel.getAllFilters())) {
      FiltersTaskRule.logTaskFilter(key, value, state);
    }
    Broadcast.trig(RemarksFiltersEvents.onChanged);
  }
}
