import type { DictionaryValue } from '~/entities/dictionary/Dictionary';
import { withNames } from './withNames';

/** Where a filled form stands on its board, as its metadata tells. */
interface Place {
  rowIndex: number;
  colIndex: number;
  rowElementId?: unknown;
  colElementId?: unknown;
}

interface PlacedItem {
  id: string;
  metadata?: object;
}

type Line = 'row' | 'col';

/** A table whose headings and cells are counted alike. */
export interface BoardLayout {
  rows: readonly DictionaryValue[];
  columns: readonly DictionaryValue[];
  /** The ids of the filled forms by row and column. Undefined where the board has none. */
  cells: readonly (readonly (string | undefined)[])[];
}

const isIndex = (value: unknown): boolean => Number.isInteger(value) && Number(value) >= 0;

/**
 * Finds the headings of the rows or of the columns by their indices. The dictionary may list its values in another
 * order than the board, so each line takes its heading from its first cell. A line whose value is no longer in the
 * dictionary has none.
 */
function findHeadings(
  places: readonly Place[],
  line: Line,
  values: readonly DictionaryValue[],
): [index: number, heading: DictionaryValue][] {
  const across: Line = line === 'row' ? 'col' : 'row';
  const firstCells = new Map<number, Place>();
  for (const place of places.toSorted((a, b) => a[`${across}Index`] - b[`${across}Index`])) {
    const index = place[`${line}Index`];
    if (!firstCells.has(index)) firstCells.set(index, place);
  }
  const known = new Map(withNames(values).map((value) => [String(value.id), value]));
  const found = [...firstCells].flatMap(([index, place]) => {
    const heading = known.get(String(place[`${line}ElementId`]));
    return heading ? [[index, heading] as [number, DictionaryValue]] : [];
  });
  found.sort(([a], [b]) => a - b);
  // After a value was deleted, the last lines lie beyond the dictionary's length. All else out there is a stray cell.
  return found.filter(
    ([index, heading], place) =>
      index < values.length || !found.slice(0, place).some(([, earlier]) => earlier === heading),
  );
}

/** Arranges the filled forms of a board. Of two at the same place the later one counts. */
export function layOutCells(
  items: readonly PlacedItem[],
  rowValues: readonly DictionaryValue[],
  columnValues: readonly DictionaryValue[],
): BoardLayout {
  const placed = new Map<string, { id: string; place: Place }>();
  for (const { id, metadata } of items) {
    const place = (metadata ?? {}) as Place;
    if (!isIndex(place.rowIndex) || !isIndex(place.colIndex)) continue;
    placed.set(`${place.rowIndex} ${place.colIndex}`, { id, place });
  }
  const places = [...placed.values()].map(({ place }) => place);
  const rows = findHeadings(places, 'row', rowValues);
  const columns = findHeadings(places, 'col', columnValues);
  return {
    rows: rows.map(([, heading]) => heading),
    columns: columns.map(([, heading]) => heading),
    cells: rows.map(([row]) => columns.map(([column]) => placed.get(`${row} ${column}`)?.id)),
  };
}
