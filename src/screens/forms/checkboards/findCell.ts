import type { BoardLayout } from './layOutCells';

export interface Place {
  row: number;
  column: number;
}

interface Press {
  key: string;
  shiftKey: boolean;
  ctrlKey: boolean;
  altKey: boolean;
  metaKey: boolean;
}

/** Returns the cell to which a key leads, past places that have none. Undefined at the edge, and for other keys. */
export function findCell(cells: BoardLayout['cells'], from: Place, press: Press): Place | undefined {
  // Together with an arrow, these keys lead the browser to another page.
  if (press.altKey || press.metaKey) return undefined;
  const width = cells[0]!.length;
  const last = cells.length * width - 1;
  const here = from.row * width + from.column;
  const rowStart = here - from.column;
  const rowEnd = rowStart + width - 1;
  // Row by row, as one reads.
  const ways: Readonly<Record<string, [first: number, end: number, step: number]>> = {
    Tab: press.shiftKey ? [here - 1, 0, -1] : [here + 1, last, 1],
    ArrowRight: [here + 1, rowEnd, 1],
    ArrowLeft: [here - 1, rowStart, -1],
    ArrowDown: [here + width, last, width],
    ArrowUp: [here - width, 0, -width],
    Home: press.ctrlKey ? [0, last, 1] : [rowStart, rowEnd, 1],
    End: press.ctrlKey ? [last, 0, -1] : [rowEnd, rowStart, -1],
  };
  const [first, end, step] = ways[press.key] ?? [0, -1, 1];
  for (let index = first; step > 0 ? index <= end : index >= end; index += step) {
    const place = { row: Math.floor(index / width), column: index % width };
    if (cells[place.row]![place.column]) return place;
  }
  return undefined;
}
