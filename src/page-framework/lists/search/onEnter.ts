import { dom, type Elements } from '../../dom/dom';

/** Calls `handler` when Enter is pressed on a focused row, but not on a focused element inside the row. */
export function onEnter(list: Elements, rowClass: string, handler: (row: Elements) => void): void {
  list.on('keydown', (event) => {
    const row = dom(event.target as HTMLElement);
    if (event.key !== 'Enter' || !row.hasClass(rowClass)) return;
    event.preventDefault();
    handler(row);
  });
}
