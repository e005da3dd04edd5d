import equal from 'fast-deep-equal';
import { cloneElement, type Key, type ReactElement, useState } from 'react';

type RowElement = ReactElement<{ itemData?: unknown }>;

interface Row {
  /** The key that the renderer has given it. */
  given: Key | null;
  key: Key | null;
  data: unknown;
}

/** The renderer gives all rows new keys when somebody else has added or removed one. Those whose content is still the same are found by that. */
function findKeys(elements: readonly RowElement[], former: readonly Row[]): Row[] {
  const left = [...former];
  const isRenewed = !elements.some(({ key }) => former.some(({ given }) => given === key));
  return elements.map(({ key: given, props: { itemData: data } }) => {
    const place = left.findIndex((row) => (isRenewed ? equal(row.data, data) : row.given === given));
    const [known] = place < 0 ? [] : left.splice(place, 1);
    return { given, key: known ? known.key : given, data };
  });
}

/** Lets a row keep its key for as long as it is there. With a new one, it would lose the focus, what is half typed, and an open dialog. */
export function useRowKeys(elements: readonly ReactElement[]): ReactElement[] {
  const [former, setFormer] = useState<readonly Row[]>([]);
  const rows = findKeys(elements as readonly RowElement[], former);
  if (!equal(rows, former)) setFormer(rows);
  return elements.map((element, index) => cloneElement(element, { key: rows[index]!.key }));
}
