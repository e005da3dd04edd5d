/*
 * Opens a list of 5000 made-up reports, loads at least 1000 and measures what ticking costs: the
 * rows drawn for one tick, and the longest halt of selecting all. compare sets up each measurement
 * twice, through the app's screen and through a plain list that draws its rows again. withList
 * gives each run its own presenter and place, so no selection carries over, and query answers from
 * memory.
 */
import { observer } from 'mobx-react-lite';
import { createElement, type ReactNode } from 'react';
import type { AbstractContext } from '~/data/core/AbstractContext';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { renderRoot } from '~/components/root/renderRoot';
import { ReportListPresenter } from '~/screens/documents/reports/list/ReportListPresenter';
import { ReportListScreen } from '~/screens/documents/reports/list/ReportListScreen';
import '~/screens/documents/reports/list/report-list.css';
import type { Bench } from '../Bench.ts';
import { longestHalt } from '../longestHalt.ts';

const REPORTS = 5000;
const LOADED = 1000;
const MOST_HALT_MS = 100;

const reports = Array.from({ length: REPORTS }, (_, index) => ({
  id: `r${index}`,
  name: `Act ${REPORTS - index}.docx`,
  number: String(REPORTS - index),
  reportDate: 0,
  createdDate: REPORTS - index,
}));

const query = {
  getAllReportWithParams: async ({ offset, limit }: { offset: number; limit: number }) =>
    reports.slice(offset, offset + limit),
  getAllReportsIds: async () => reports.map(({ id }) => id),
};
// Registered before a presenter is made, and with every permission granted.
DomainContextProvider.addContext({ name: 'report', hasPermission: () => true, query: () => query } as AbstractContext);

/** How often a row has asked whether it is ticked, which it does once each time it is drawn. */
let drawn = 0;

/**
 * Replaces has on this one selection by a version that counts and then answers as before; bind
 * keeps the original working when it is called without its object.
 */
function makePresenter(): ReportListPresenter {
  const presenter = new ReportListPresenter();
  const { selection } = presenter;
  const has = selection.has.bind(selection);
  selection.has = (id) => (drawn++, has(id));
  return presenter;
}

/** The same rows, drawn anew with each change. */
const PlainList = observer(({ presenter }: { presenter: ReportListPresenter }) =>
  presenter.list.items.map(({ id, name, number }) =>
    createElement(
      'div',
      { key: id, className: 'report-row' },
      createElement('input', {
        type: 'checkbox',
        checked: presenter.selection.has(id),
        // Asks has once more, so the click itself adds one to drawn.
        onChange: () => presenter.selection.select(id, !presenter.selection.has(id)),
      }),
      createElement('span', {}, name),
      createElement('span', {}, number),
    ),
  ),
);

const nextFrame = () => new Promise(requestAnimationFrame);
const ticks = () => document.querySelectorAll<HTMLInputElement>('.report-row input');

async function withList(
  draw: (presenter: ReportListPresenter) => ReactNode,
  measure: (presenter: ReportListPresenter) => Promise<number>,
): Promise<number> {
  const presenter = makePresenter();
  const place = document.body.appendChild(document.createElement('div'));
  const end = renderRoot(place, draw(presenter));
  const close = presenter.open();
  // Loading and drawing are waited for separately: reports may be in the list before their rows
  // are on the page. Scrolling to the end each time asks for further rows, and the loop ends only
  // when both counts reach LOADED.
  while (presenter.list.items.length < LOADED || ticks().length < LOADED) {
    if (presenter.list.items.length < LOADED) await presenter.list.showMore();
    scrollTo(0, document.body.scrollHeight);
    await nextFrame();
  }
  const figure = await measure(presenter);
  close();
  end();
  place.remove();
  return figure;
}

const compare = (
  name: string,
  unit: string,
  measure: (presenter: ReportListPresenter) => Promise<number>,
  limit?: number,
): Bench => ({
  name: `${LOADED} of ${REPORTS} reports: ${name}`,
  unit,
  limit,
  run: () => withList((presenter) => createElement(ReportListScreen, { presenter }), measure),
  baseline: {
    name: 'a list that draws all rows again',
    run: () => withList((presenter) => createElement(PlainList, { presenter }), measure),
  },
});

export const tick = compare('rows drawn for one tick', 'rows', async () => {
  // Set back here because loading the list has already drawn rows.
  drawn = 0;
  ticks()[500]!.click();
  await nextFrame();
  await nextFrame();
  return drawn;
});

export const selectAll = compare(
  'longest halt of "select all"',
  'ms',
  (presenter) =>
    longestHalt(async () => {
      presenter.setSelectedAll(true);
      // The goal is 5000, not the 1000 loaded: selecting all takes in reports that the list has
      // not fetched, and the selection may fill only some frames later.
      while (presenter.selection.size < REPORTS) await nextFrame();
      await nextFrame();
    }),
  MOST_HALT_MS,
);
