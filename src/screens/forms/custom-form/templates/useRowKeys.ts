import equal from 'fast-deep-equal';
import { cloneElement, type Key, type ReactElement, useState } from 'react';
import { MongoId } from '~/kernel/ids/MongoId';
import { findPlaces } from '~/kernel/values/objects/findPlaces';

type RowElement = ReactElement<{ itemData?: unknown }>;

interface Row {
  key: Key | null;
  data: unknown;
}

/**
 * Lets a row keep its key for as long as it is there. With a new one, it would lose the focus, what is half typed, and
 * an open dialog. When somebody else has changed the list, the renderer leaves each key at its place, or gives all rows
 * new ones if their number is another.
 */
export function useRowKeys(elements: readonly ReactElement[]): ReactElement[] {
  const [former, setFormer] = useState<readonly Row[]>([]);
  const data = (elements as readonly RowElement[]).map(({ props }) => props.itemData);
  const places = findPlaces(
    data,
    former.map((row) => row.data),
  );
  // The renderer may have given a new row the key of another one.
  const makeKey = (given: Key | null) => (former.some(({ key }) => key === given) ? MongoId.create() : given);
  const rows = elements.map(({ key }, index) => ({
    key: former[places[index]!]?.key ?? makeKey(key),
    data: data[index],
  }));
  if (!equal(rows, former)) setFormer(rows);
  return elements.map((element, index) => cloneElement(element, { key: rows[index]!.key }));
}
