import equal from 'fast-deep-equal';
import { cloneElement, type Key, type ReactElement, useState } from 'react';
import { findNumbers, omitMembers } from '~/kernel/values/objects/rowNumbers';

type RowElement = ReactElement<{ itemData?: unknown }>;

interface Row {
  /** The key that the renderer has given it. */
  given: Key | null;
  key: Key | null;
  data: unknown;
  /** Without the number that a script gives the row: it changes when one before it is removed. */
  answers: unknown;
}

type Content = Omit<Row, 'key'>;

const isSameRow = (row: Content, former: Row) => row.given === former.given;
const hasSameContent = (row: Content, former: Row) => equal(row.data, former.data);
const hasSameAnswers = (row: Content, former: Row) => equal(row.answers, former.answers);

/**
 * When somebody else has changed the list, the renderer leaves each key at its place, or gives all rows new ones if their number is another.
 * So a row whose content is still the same is found by that, and only the row in which the user types by its key.
 */
function findKeys(elements: readonly RowElement[], former: readonly Row[]): Row[] {
  const left = new Set(former);
  const numbers = findNumbers([elements.map(({ props }) => props.itemData)]);
  const rows = elements.map(({ key: given, props: { itemData: data } }) => ({
    ...{ given, data },
    answers: omitMembers(data, numbers),
  }));
  const known = new Map<Content, Row>();
  const isRenewed = !rows.some((row) => former.some((other) => isSameRow(row, other)));
  const finds: readonly ((row: Content, other: Row) => boolean)[] = [
    (row, other) => isSameRow(row, other) && hasSameContent(row, other),
    hasSameContent,
    // Goes before the answers: when a script adds up the rows, one can get the sum that the next one had.
    isSameRow,
    hasSameAnswers,
    () => !isRenewed,
  ];
  for (const find of finds) {
    for (const row of rows) {
      const found = known.has(row) ? undefined : [...left].find((other) => find(row, other));
      if (found && left.delete(found)) known.set(row, found);
    }
  }
  return rows.map((row) => ({ ...row, key: known.get(row)?.key ?? row.given }));
}

/** Lets a row keep its key for as long as it is there. With a new one, it would lose the focus, what is half typed, and an open dialog. */
export function useRowKeys(elements: readonly ReactElement[]): ReactElement[] {
  const [former, setFormer] = useState<readonly Row[]>([]);
  const rows = findKeys(elements as readonly RowElement[], former);
  if (!equal(rows, former)) setFormer(rows);
  return elements.map((element, index) => cloneElement(element, { key: rows[index]!.key }));
}
