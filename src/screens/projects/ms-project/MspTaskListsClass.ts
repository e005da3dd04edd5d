import { Broadcast } from '~/kernel/base/Broadcast';
import { makeTimeLogger } from '~/kernel/base/makeTimeLogger';
import { onEvents } from '~/kernel/base/onEvents';
import type { Release } from '~/kernel/base/Release';
import { whileShown } from '~/kernel/base/whileShown';
import { onNewDay } from '~/kernel/dates/onNewDay';
import { debounce } from '~/kernel/values/debounce';
import { onRightsChanged } from '~/access/onRightsChanged';
import { PermissionCollection } from '~/access/PermissionCollection';
import { MspTasksCollection } from '~/offline-store/ms-project/MspTasksCollection';
import { reportTime } from '~/offline-store/store/pulls/reportTime';
import type { Elements } from '~/page-framework/dom/dom';
import { FiltersPanelClass } from '~/page-framework/filters/FiltersPanelClass';
import { SearchInputPaneClass } from '~/page-framework/lists/search/SearchInputPaneClass';
import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';
import { MspTasksEvents } from '~/vocabulary/events/entities/MspTasksEvents';
import { OnlineCheckEvents } from '~/vocabulary/events/OnlineCheckEvents';
import { ProjectEntriesEvents } from '~/vocabulary/events/entities/ProjectEntriesEvents';
import { MspTaskConst } from '~/vocabulary/MspTaskConst';
import { TaskStateColors } from '~/vocabulary/TaskStateColors';
import { groupMspTasksByProject } from './groupMspTasksByProject';
import { MspProjectTablesClass } from './MspProjectTablesClass';
import { type MspTaskCounter, MspTaskCountersClass } from './MspTaskCountersClass';
import { makeMspTaskFilters } from './mspTaskFilters';
import { MspTaskListClass } from './MspTaskListClass';

const { OPENED, OVERDUE, COMPLETED } = MspTaskConst.MSP_STATE;

const COUNTERS: MspTaskCounter[] = [
  { id: OPENED, title: 'msproject.mspTasks.counters.open', color: TaskStateColors.completed, isTurnedOn: true },
  { id: OVERDUE, title: 'msproject.mspTasks.counters.overdue', color: TaskStateColors.opened, isTurnedOn: true },
  { id: COMPLETED, title: 'msproject.mspTasks.counters.complete', color: TaskStateColors.verified },
];
const AT_FIRST = Object.fromEntries(COUNTERS.map(({ id, isTurnedOn }) => [id, Boolean(isTurnedOn)]));

const REFRESH_AFTER_MS = 200;
const LONGEST_WAIT_MS = 2000;
/**
 * Beyond this width there are tables, up to it cards. The style sheet has the same limit. Paper gets the tables: the
 * browser does not wait for cards.
 */
const NARROW = 'screen and (width <= 800px)';

/** The schedules of all projects, with their counters, search and filters. */
export class MspTaskListsClass {
  private readonly counters = new MspTaskCountersClass();
  private readonly search = new SearchInputPaneClass();
  private readonly filters = new FiltersPanelClass();
  private readonly tables = new MspProjectTablesClass();
  private readonly cards = new MspTaskListClass();
  private readonly narrow = matchMedia(NARROW);
  private emptyNote?: Elements;
  private readonly refreshSoon = debounce(() => this.refresh(), REFRESH_AFTER_MS, LONGEST_WAIT_MS);
  private readonly subscriptions = whileShown(() => this.subscribe());

  constructor() {
    this.counters.init({
      items: COUNTERS,
      onToggle: () => this.setList(),
      canChangeState: (_id, isWantedOn) => isWantedOn || this.counters.countTurnedOn() > 1,
    });
    this.search.init({
      scopeDefaults: { placeholder: 'msproject.mspTasks.searchPlaceholder' },
      onChange: () => this.setList(),
    });
    this.filters.init({ availableFilters: makeMspTaskFilters(), onChange: () => this.setList() });
    Broadcast.on(CalverinEvents.onLogout, () => this.forgetUser());
  }

  prepareContent(content: Elements): void {
    this.emptyNote = content.find('.msp-empty');
    this.counters.prepareContent(content.find('.msp-task-counters'));
    this.search.prepareContent(content.find('.search-block'));
    this.filters.prepareContent(content.find('.msp-tasks-filters'));
    this.tables.prepareContent(content.find('.msp-task-tables'));
    this.cards.prepareContent(content.find('.msp-task-list'));
  }

  onShow(): void {
    this.subscriptions.onShow();
    this.setList();
  }

  onHide(): void {
    this.subscriptions.onHide();
  }

  setList(): void {
    this.refreshSoon.stop();
    this.refresh();
  }

  private subscribe(): Release[] {
    const { onUpdated, onDeleted, onTaskCountersUpdate } = MspTasksEvents;
    const { onProjectUpdated, beforeRemove } = ProjectEntriesEvents;
    const setList = () => this.setList();
    this.narrow.addEventListener('change', setList);
    return [
      onEvents([onUpdated, onDeleted, onTaskCountersUpdate, onProjectUpdated, beforeRemove], () => this.refreshSoon()),
      // What the device has may have been too old to be edited.
      onEvents(OnlineCheckEvents.changed, () => this.refreshSoon()),
      onRightsChanged(() => this.refreshSoon()),
      onNewDay(() => this.refreshSoon()),
      () => this.narrow.removeEventListener('change', setList),
      () => this.refreshSoon.stop(),
    ];
  }

  private refresh(): void {
    const timer = makeTimeLogger('msp-tasks');
    MspTasksCollection.updateStates();
    const groups = groupMspTasksByProject({ ...this.filters.getEnabledFilters(), inName: this.search.getValue() });
    timer.portionTimer('get msp tasks');

    const counts = { [OPENED]: 0, [OVERDUE]: 0, [COMPLETED]: 0 };
    for (const { items } of groups) for (const { state = OPENED } of items) counts[state]++;
    this.counters.setCounts(counts);
    timer.portionTimer('count states');

    const states = new Set<unknown>(this.counters.getTurnedOn());
    const shown = groups
      .map(({ id, items }) => ({ id, items: items.filter(({ state }) => states.has(state)) }))
      .filter(({ items }) => items.length);
    // Until the user's rights are known, no task is readable.
    this.emptyNote?.toggleClass('tq-hide', shown.length > 0 || !PermissionCollection.isLoaded);
    if (this.narrow.matches) this.cards.setData(shown);
    else this.tables.setData(shown);
    timer.portionTimer('set msp tasks');
    reportTime(timer, 'msp-tasks', 'updateList', counts[OPENED] + counts[OVERDUE] + counts[COMPLETED]);
  }

  private forgetUser(): void {
    this.counters.setItemsState(AT_FIRST);
    this.search.softReset();
    this.filters.clear();
    this.tables.setData([]);
    this.cards.setData([]);
  }
}
