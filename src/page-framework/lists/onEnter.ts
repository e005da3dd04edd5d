import { dom, type Elements } from '../dom/dom';

/** A focused row answers to Enter as to a tap. What stands inside a row and has the focus itself answers for itself. */
export function onEnter(list: Elements, rowClass: string, handler: (row: Elements) => void): void {
  list.on('keydown', (event) => {
    const row = dom(event.target as HTMLElement);
    if (event.key !== 'Enter' || !row.hasClass(rowClass)) return;
    event.preventDefault();
    handler(row);
  });
}
