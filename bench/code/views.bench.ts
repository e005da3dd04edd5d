/*
 * Measures views with many rows: the time to the next rows of a list and of a tree, the rows drawn
 * again after a tick, and the reloads that a burst of events sets off. A query service that cuts
 * pages from an array in memory is bound in the container, so no network takes part. The measures
 * run inside a helper that shows a view, scrolls until enough rows stand there, and clears it
 * afterwards. They share two counters, for reads and for drawn rows, which are set to 0 just
 * before the part that counts.
 */
import { ContainerModule } from 'inversify';
import { Broadcast } from '~/kernel/base/Broadcast';
import { DiContainer } from '~/kernel/injection/DiContainer';
import { startDataSide } from '~/kernel/ports/startDataSide';
import { EntityMapper } from '~/data/core/entity/EntityMapper';
import { ApplicationDiType } from '~/data/start/ApplicationDiType';
import { View } from '~/entities/view/View';
import { ViewMode } from '~/screens/views/display/ViewMode';
import type { ViewDisplayItemsPresenter } from '~/screens/views/display/ViewDisplayItemsPresenter';
import { ListViewPresenter } from '~/screens/views/list/ListViewPresenter';
import { TreeViewPresenter } from '~/screens/views/tree/TreeViewPresenter';
import { FormInstanceEvents } from '~/vocabulary/events/entities/FormInstanceEvents';
import type { Bench } from '../Bench.ts';

const ROWS = 1000;
const NODES = 2000;
const PAGE = 40;
const EVENTS = 20;
const MOST_READS = 2;
/** More than the longest pause of a reload. */
const QUIET_MS = 1500;
const MOST_MS = 100;

/**
 * The tree needs 2000 rows plus five pages of 40, so 2200 of these 2400 items. If they ran out,
 * the loops that wait for further rows would never end.
 */
const items = Array.from({ length: NODES + 10 * PAGE }, (_, index) => ({
  id: `r${index}`,
  title: `Remark ${index}`,
  crew: ['Petrov', 'Volkov', 'Nair'],
}));
const view = EntityMapper.toDomainEntity(View, {
  id: 'v',
  query: { type: 'formInstance', pagination: { limit: PAGE } },
  map: `({ id, title, crew }) => ({
    id,
    title: { value: title },
    description: { value: 'Floor 3' },
    icon: { value: 'Error', color: 'error.main' },
    chips: [{ value: 'Opened', icon: 'Status' }, { value: '02.10.2026' }, { value: 'Major' }],
    users: crew.map((name) => ({ name })),
  })`,
});

let reads = 0;
const queryService = {
  async getByViewId(_id: string, { offset, limit }: { offset: number; limit: number }) {
    // Counts a read for each page asked for, also those that scrolling loads.
    reads++;
    return items.slice(offset, offset + limit);
  },
};
DiContainer.load(
  new ContainerModule(({ bind }) => void bind(ApplicationDiType.IQueryService).toConstantValue(queryService)),
);
startDataSide.fill(() => Promise.resolve());

const nextFrame = () => new Promise(requestAnimationFrame);
const rows = () => document.querySelectorAll<HTMLElement>('[data-ui-test=viewItem]');

/** How often a row has asked whether it has a button to remove it, which it does once each time it is drawn. */
let drawn = 0;
class CountingPresenter extends ListViewPresenter {
  override get removable(): boolean {
    drawn++;
    return false;
  }
}

const warm = new Set<unknown>();

/** Resolves with the time until further rows stand on the page. */
async function timeRows(start: () => unknown): Promise<number> {
  const count = rows().length;
  const startedAt = performance.now();
  // Isn't awaited, since the time ends when rows appear and not when the call resolves.
  void start();
  while (rows().length <= count) await nextFrame();
  return performance.now() - startedAt;
}

async function withList(
  count: number,
  measure: () => Promise<number>,
  list: ViewDisplayItemsPresenter = new CountingPresenter(),
): Promise<number> {
  const place = document.body.appendChild(document.createElement('div'));
  await list.showView(place, { view, mode: ViewMode.SWITCHABLE, multiple: true });
  // Scrolling to the end makes the view ask for its next page. The loop stops at the first frame
  // with enough rows.
  while (rows().length < count) {
    scrollTo(0, document.body.scrollHeight);
    await nextFrame();
  }
  const figure = await measure();
  list.clearView();
  place.remove();
  return figure;
}

async function showFirstPage(Display: new () => ViewDisplayItemsPresenter): Promise<number> {
  const list = new Display();
  const place = document.body.appendChild(document.createElement('div'));
  const show = () => timeRows(() => list.showView(place, { view, mode: ViewMode.SWITCHABLE, multiple: true }));
  // The first time also loads the code.
  if (!warm.has(Display)) await show();
  warm.add(Display);
  list.clearView();
  const time = await show();
  list.clearView();
  place.remove();
  return time;
}

/** A run asks for several pages, as most of its time goes into the rows before them. */
async function timeNextRows(): Promise<number> {
  const times: number[] = [];
  while (times.length < 5) times.push(await timeRows(() => scrollTo(0, document.body.scrollHeight)));
  // The median of five, so one slow page doesn't decide: 9, 80, 10, 12, 11 gives 11. The
  // comparison is needed, as sorting without one goes by text and puts 10 before 9.
  return times.toSorted((a, b) => a - b)[2]!;
}

export const nextPage: Bench = {
  name: `the next rows of a view that shows ${ROWS}`,
  unit: 'ms',
  limit: MOST_MS,
  run: () => withList(ROWS, timeNextRows),
  baseline: { name: 'its first page', run: () => showFirstPage(ListViewPresenter) },
};

export const nextNodes: Bench = {
  name: `the next nodes of a tree that shows ${NODES}`,
  unit: 'ms',
  limit: MOST_MS,
  // Passes its own presenter, as the default one is a list.
  run: () => withList(NODES, timeNextRows, new TreeViewPresenter()),
  baseline: { name: 'its first page', run: () => showFirstPage(TreeViewPresenter) },
};

export const tick: Bench = {
  name: `rows drawn for one tick among ${ROWS}`,
  unit: 'rows',
  limit: 2,
  run: () =>
    withList(ROWS, async () => {
      // Rows drawn while the list was filled don't count.
      drawn = 0;
      rows()[500]!.querySelector('input')!.click();
      // Two frames give the redraw time to happen before the counter is read.
      await nextFrame();
      await nextFrame();
      return drawn;
    }),
  baseline: { name: 'a list that draws all rows again', run: () => ROWS },
};

const countReads = (events: number) =>
  withList(PAGE, async () => {
    // Leaves out the read that fetched the first page.
    reads = 0;
    for (let event = 0; event < events; event++) {
      // The ids r0 to r19 all lie on the first page of 40, so each event concerns a row that is
      // shown.
      Broadcast.trig(FormInstanceEvents.onUpdated, { id: `r${event}` });
      await nextFrame();
    }
    // A reload may come well after its event, so the count is taken once it has been quiet for 1.5
    // seconds.
    await new Promise((resolve) => setTimeout(resolve, QUIET_MS));
    return reads;
  });

export const burst: Bench = {
  name: `how often ${EVENTS} events reload a view`,
  unit: 'reads',
  limit: MOST_READS + 1,
  run: () => countReads(EVENTS),
  baseline: { name: 'one event', run: () => countReads(1) },
};
