import Box from '@mui/material/Box';
import { type Theme, useTheme } from '@mui/material/styles';
import isEqual from 'fast-deep-equal';
import { observer } from 'mobx-react-lite';
import { type FocusEvent, type KeyboardEvent, type ReactNode, useEffect, useRef, useState } from 'react';
import { flushSync } from 'react-dom';
import { CORNER_RADIUS } from '~/components/theme/sizes/CORNER_RADIUS';
import { DESKTOP_HEADER } from '~/components/theme/sizes/DESKTOP_HEADER';
import { Z_INDEX_CONST } from '~/components/theme/Z_INDEX_CONST';
import { clampLines } from '~/components/theme/clampLines';
import type { CheckboardPresenter } from './CheckboardPresenter';
import { findCell, type Place } from './findCell';
import { toStatusColor } from './toStatusColor';

const FIRST_COLUMN_PX = 148;
const COLUMN_PX = 182;
const ROW_PX = 64;
const HEAD_PX = 24;
/** Lets the last row be scrolled out from under the floating button. */
const FOOT_PX = 88;
/** Cells are drawn this many rows or columns at a time, twice as many ahead of what the user sees. */
const ROW_STEP = 4;
const COLUMN_STEP = 2;
/** A screen reader also counts the headings, and from 1. */
const FIRST_INDEX = 2;

/** One rule for the whole table: thousands of cells with styles of their own would take seconds. */
const TABLE = {
  overflow: 'auto',
  maxHeight: `calc(100dvh - ${DESKTOP_HEADER}px)`,
  overscrollBehavior: 'contain',
  // Keeps the cell that has the focus out from under the heads.
  scrollPadding: `${HEAD_PX + 18}px 8px ${FOOT_PX}px ${FIRST_COLUMN_PX + 8}px`,
  '& table': { tableLayout: 'fixed', minWidth: '100%', mb: `${FOOT_PX}px`, borderSpacing: 0 },
  '& th': { p: 1, bgcolor: 'background.paper', typography: 'body2', textAlign: 'left', overflowWrap: 'anywhere' },
  '& thead th': {
    position: 'sticky',
    zIndex: Z_INDEX_CONST.RAISED,
    top: 0,
    height: HEAD_PX,
    borderBottom: 1,
    borderColor: 'divider',
    color: 'text.secondary',
  },
  // The heads stay in view, and must leave room for the rows.
  '& thead div': clampLines(3),
  '& th:first-of-type': { position: 'sticky', left: 0, borderRight: 1, borderRightColor: 'divider' },
  '& thead th:first-of-type': { zIndex: Z_INDEX_CONST.STICKY },
  '& tbody tr': { height: ROW_PX },
  '& td': { p: 0.5 },
  // A quick scroll shows empty cards, and not a void.
  '& .undrawn': {
    px: 0,
    background: ({ palette }: Theme) =>
      `linear-gradient(90deg, transparent 4px, ${palette.background.paper} 4px calc(100% - 4px), transparent 0) content-box`,
  },
  '& button': {
    display: 'block',
    width: '100%',
    height: ROW_PX - 8,
    p: 1,
    border: 0,
    borderRadius: CORNER_RADIUS.SMALL,
    bgcolor: 'background.paper',
    cursor: 'pointer',
    '&:hover': { boxShadow: 2 },
    '&:focus-visible': { outline: 2, outlineColor: 'primary.main' },
  },
  '& .status': {
    display: 'flex',
    gap: 0.75,
    alignItems: 'center',
    width: 'fit-content',
    maxWidth: '100%',
    minHeight: 32,
    px: 1,
    borderRadius: CORNER_RADIUS.SMALL,
    bgcolor: 'grey.100',
    typography: 'body2',
    lineHeight: '16px',
    color: 'text.secondary',
    textAlign: 'left',
  },
  '& .status[style]': { backgroundColor: 'color-mix(in srgb, currentColor 10%, transparent)' },
  // The icon of an undone status. With thousands of SVG elements, each frame of a scroll would take 50 ms.
  '& .status::before': {
    content: '""',
    flex: 'none',
    boxSizing: 'border-box',
    width: 18,
    height: 18,
    px: '1px',
    border: '2px solid',
    borderRadius: '50%',
    background: 'radial-gradient(circle, currentColor 1.2px, transparent 1.6px) center / 4px 4px repeat-x content-box',
  },
} as const;

interface CellProps {
  presenter: CheckboardPresenter;
  id: string;
  row: number;
  column: number;
  /** Names the place for a screen reader. */
  place: string;
}

const Cell = observer(({ presenter, id, row, column, place }: CellProps) => {
  const status = presenter.getStatus(id);
  const color = toStatusColor(useTheme(), status?.color);
  return (
    <button
      type="button"
      aria-label={status?.name ? `${place}: ${status.name}` : place}
      onClick={() => presenter.handleClickElementInColumn(row, column)}
    >
      <span className="status" style={color ? { color } : undefined}>
        {status?.name}
      </span>
    </button>
  );
});

/** Rows or columns that stand side by side. */
interface Lines {
  from: number;
  /** The index after the last of them. */
  end: number;
}

const NONE: Lines = { from: 0, end: 0 };

interface RowProps extends Lines {
  presenter: CheckboardPresenter;
  row: number;
  /** The column of the cell that has the focus, if it is in this row. It stays, however far the user scrolls. */
  focused?: number;
}

const Row = observer(({ presenter, row, from, end, focused }: RowProps) => {
  const { name } = presenter.rowDictionary.values[row]!;
  const columns = presenter.columnDictionary.values;
  const isDrawn = (column: number) => (column >= from && column < end) || column === focused;
  const cells: ReactNode[] = [];
  for (let column = 0; column < columns.length; column++) {
    const start = column;
    while (column < columns.length && !isDrawn(column)) column++;
    const span = column - start;
    if (span) {
      const style = { backgroundSize: `${100 / span}%` };
      cells.push(<td key={`from ${start}`} className="undrawn" colSpan={span} aria-hidden style={style} />);
    }
    if (column === columns.length) break;
    const id = presenter.checkboardData[row]![column];
    cells.push(
      <td key={column} aria-colindex={column + FIRST_INDEX}>
        {id && (
          <Cell presenter={presenter} id={id} row={row} column={column} place={`${name}, ${columns[column]!.name}`} />
        )}
      </td>,
    );
  }
  return (
    <tr aria-rowindex={row + FIRST_INDEX}>
      <th scope="row" aria-colindex={1}>
        {name}
      </th>
      {cells}
    </tr>
  );
});

/** Returns which rows or columns are near the view, by where each ends. */
function findNear(ends: readonly number[], viewStart: number, viewSize: number, step: number): Lines {
  const first = ends.findIndex((end) => end > viewStart);
  const last = ends.findIndex((end) => end >= viewStart + viewSize);
  return {
    from: (Math.floor(first / step) - 2) * step,
    end: last < 0 ? ends.length : (Math.floor(last / step) + 3) * step,
  };
}

function placeOf(element: Element): Place | undefined {
  const cell = element.closest('td');
  if (!cell) return undefined;
  const { sectionRowIndex } = cell.parentElement as HTMLTableRowElement;
  return { row: sectionRowIndex, column: Number(cell.getAttribute('aria-colindex')) - FIRST_INDEX };
}

/**
 * The whole board. Its first row and column stay in view, in whatever direction the rest is scrolled. All headings are
 * there, and give each row its height; of the thousands of cells only those near the view.
 */
export const Checkboard = observer(({ presenter }: { presenter: CheckboardPresenter }) => {
  const { rowDictionary, columnDictionary, checkboardData } = presenter;
  const columns = columnDictionary.values;
  const rows = rowDictionary.values;
  const table = useRef<HTMLTableElement>(null);
  /** Where each row and column ends, from the corner of the table on. To measure them at each scroll takes too long. */
  const ends = useRef<Readonly<Record<'rows' | 'columns', readonly number[]>>>({ rows: [], columns: [] });
  const [near, setNear] = useState(() => ({
    rows: { from: 0, end: Math.ceil(window.innerHeight / ROW_PX) },
    columns: { from: 0, end: Math.ceil(window.innerWidth / COLUMN_PX) },
  }));
  const [focused, setFocused] = useState<Place>();

  const follow = () => {
    const { scrollTop, scrollLeft, clientHeight, clientWidth } = table.current!.parentElement!;
    const next = {
      rows: findNear(ends.current.rows, scrollTop, clientHeight, ROW_STEP),
      columns: findNear(ends.current.columns, scrollLeft, clientWidth, COLUMN_STEP),
    };
    setNear((former) => (isEqual(former, next) ? former : next));
  };
  useEffect(() => {
    const { tHead, tBodies, parentElement } = table.current!;
    const observer = new ResizeObserver(() => {
      const { top, left, height } = table.current!.getBoundingClientRect();
      // The page is hidden.
      if (!height) return;
      ends.current = {
        rows: Array.from(tBodies[0]!.rows, (row) => row.getBoundingClientRect().bottom - top),
        columns: Array.from(tHead!.rows[0]!.cells, (head) => head.getBoundingClientRect().right - left).slice(1),
      };
      follow();
    });
    observer.observe(table.current!);
    observer.observe(parentElement!);
    return () => observer.disconnect();
    // Further columns may find room in a table that was narrower than the view, which then keeps its size.
  }, [checkboardData]);
  useEffect(() => void presenter.runHooks(checkboardData.flat()), [presenter, checkboardData]);

  const onFocus = ({ target }: FocusEvent) => {
    setFocused(placeOf(target));
    // The browser itself is content with the edge of a cell. What the mouse presses must not move.
    if (target.matches(':focus-visible')) target.scrollIntoView({ block: 'nearest', inline: 'nearest' });
  };
  const onKeyDown = (event: KeyboardEvent) => {
    const place = placeOf(event.target as Element);
    const next = place && findCell(checkboardData, place, event);
    if (!next) return;
    event.preventDefault();
    flushSync(() => setFocused(next));
    const row = table.current!.tBodies[0]!.rows[next.row]!;
    row.querySelector<HTMLElement>(`[aria-colindex="${next.column + FIRST_INDEX}"] button`)?.focus();
  };
  return (
    <Box sx={TABLE} data-ui-test="checkboard" onScroll={follow} onFocus={onFocus} onKeyDown={onKeyDown}>
      <table
        ref={table}
        role="grid"
        aria-rowcount={rows.length + 1}
        aria-colcount={columns.length + 1}
        style={{ width: FIRST_COLUMN_PX + columns.length * COLUMN_PX }}
      >
        <thead>
          <tr aria-rowindex={1}>
            <th scope="col" aria-colindex={1} style={{ width: FIRST_COLUMN_PX }}>
              <div>{rowDictionary.name}</div>
            </th>
            {columns.map(({ name }, column) => (
              <th key={column} scope="col" aria-colindex={column + FIRST_INDEX}>
                <div>{name}</div>
              </th>
            ))}
          </tr>
        </thead>
        <tbody>
          {rows.map((_, row) => {
            const isNear = row >= near.rows.from && row < near.rows.end;
            return (
              <Row
                key={row}
                presenter={presenter}
                row={row}
                {...(isNear ? near.columns : NONE)}
                focused={row === focused?.row ? focused.column : undefined}
              />
            );
          })}
        </tbody>
      </table>
    </Box>
  );
});
