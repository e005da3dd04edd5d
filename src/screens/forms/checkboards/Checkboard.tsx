import Box from '@mui/material/Box';
import { useTheme } from '@mui/material/styles';
import { observer } from 'mobx-react-lite';
import { type FocusEvent, startTransition, useEffect, useState } from 'react';
import { CORNER_RADIUS } from '~/components/theme/sizes/CORNER_RADIUS';
import { DESKTOP_HEADER } from '~/components/theme/sizes/DESKTOP_HEADER';
import { Z_INDEX_CONST } from '~/components/theme/Z_INDEX_CONST';
import { clampLines } from '~/components/theme/clampLines';
import type { CheckboardPresenter } from './CheckboardPresenter';
import { toStatusColor } from './toStatusColor';

const FIRST_COLUMN_PX = 148;
const COLUMN_PX = 182;
const ROW_PX = 64;
const HEAD_PX = 24;
/** Lets the last row be scrolled out from under the floating button. */
const FOOT_PX = 88;
const ROWS_AT_ONCE = 24;

/** One rule for the whole table: a component with styles of its own in each of thousands of cells would take seconds. */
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
  // The icon of an undone status. Thousands of SVG elements, or of clipped texts, would make each frame of a scroll take 50 ms.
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

interface RowProps {
  presenter: CheckboardPresenter;
  row: number;
  /** Until then the row only takes its room. */
  hasCells: boolean;
}

const Row = observer(({ presenter, row, hasCells }: RowProps) => {
  const { name } = presenter.rowDictionary.values[row]!;
  const columns = presenter.columnDictionary.values;
  return (
    <tr>
      <th scope="row">{name}</th>
      {presenter.checkboardData[row]!.map((id, column) => (
        <td key={column}>
          {id && hasCells && (
            <Cell presenter={presenter} id={id} row={row} column={column} place={`${name}, ${columns[column]!.name}`} />
          )}
        </td>
      ))}
    </tr>
  );
});

/** The browser itself is content with the edge of a cell. What the mouse presses must not move. */
function revealByKeyboard({ target }: FocusEvent): void {
  if (target.matches(':focus-visible')) target.scrollIntoView({ block: 'nearest', inline: 'nearest' });
}

/** The whole board. Its first row and column stay in view, in whatever direction the rest is scrolled. */
export const Checkboard = observer(({ presenter }: { presenter: CheckboardPresenter }) => {
  const { rowDictionary, columnDictionary, checkboardData } = presenter;
  const columns = columnDictionary.values;
  const rows = rowDictionary.values;
  const [drawnRows, setDrawnRows] = useState(() => Math.ceil(window.innerHeight / ROW_PX));
  useEffect(() => {
    // The user sees the first rows, and can already tap them.
    if (drawnRows < rows.length) startTransition(() => setDrawnRows(drawnRows + ROWS_AT_ONCE));
    else void presenter.runHooks(checkboardData.flat());
  }, [drawnRows, rows.length, presenter, checkboardData]);
  return (
    <Box sx={TABLE} data-ui-test="checkboard" onFocus={revealByKeyboard}>
      <table style={{ width: FIRST_COLUMN_PX + columns.length * COLUMN_PX }}>
        <thead>
          <tr>
            <th scope="col" style={{ width: FIRST_COLUMN_PX }}>
              <div>{rowDictionary.name}</div>
            </th>
            {columns.map(({ name }, column) => (
              <th key={column} scope="col">
                <div>{name}</div>
              </th>
            ))}
          </tr>
        </thead>
        <tbody>
          {rows.map((_, row) => (
            <Row key={row} presenter={presenter} row={row} hasCells={row < drawnRows} />
          ))}
        </tbody>
      </table>
    </Box>
  );
});
