/*
 * Adapts a selection pane to the value processor that filters expect. The pane is put into a
 * detached element at once, and the items are read in the background to fill it. The filter's text
 * is made from a fresh read of the items.
 */
import { dom, type Elements } from '~/page-framework/dom/dom';
import type { ValueProcessor } from '~/page-framework/filters/FilterDefinition';

interface Pane {
  prepareContent(element: Elements): void;
  setSelected(ids: string[]): void;
  getSelected(): string | undefined | readonly (string | { id: string })[];
}

type Named = { id: string; name?: string; archivedDate?: number };

/** A filter whose value is the ids that are ticked in a pane, joined by commas. */
export function paneProcessor<Shown extends Pane>(
  pane: Shown,
  read: () => Promise<Named[]>,
  fill?: (pane: Shown, items: Named[]) => unknown,
): ValueProcessor<string> {
  const element = dom.parse('<div></div>');
  // Brings each shape of selection to one string: nothing gives an empty text, `'a'` gives `a`,
  // and `['a', { id: 'b' }]` gives `a,b`.
  const getValue = () =>
    [pane.getSelected() ?? []]
      .flat()
      .map((chosen) => (typeof chosen === 'string' ? chosen : chosen.id))
      .join();
  const word = async (value: string) => {
    // An empty value needs no read. Ids that match no item drop out of the text.
    const chosen = value ? (await read()).filter(({ id }) => value.split(',').includes(id)) : [];
    const isDeleted = chosen.some(({ archivedDate }) => archivedDate);
    return { value: chosen.map(({ name }) => name).join(' / '), options: { isDeleted } };
  };
  pane.prepareContent(element);
  void read().then((items) => fill?.(pane, items));
  return {
    isRequireOpenPane: true,
    toInternalValue: String,
    toExternalValue: String,
    toViewValue: String,
    toFilterViewValue: word,
    toPopupViewValue: word,
    getElement: () => element,
    setValue: (value) => pane.setSelected(value.split(',')),
    getValue,
    isSelected: () => Boolean(getValue()),
  };
}
