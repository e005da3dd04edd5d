import { dom, type Elements } from './dom';

/** Lets the arrow keys move the focus among the visible items of a list, or of a grid if `columns` is above 1. */
export function followArrows(container: Elements, itemSelector: string, columns = 1): void {
  const steps: Readonly<Record<string, number>> = {
    ArrowUp: -columns,
    ArrowDown: columns,
    ...(columns > 1 && { ArrowLeft: -1, ArrowRight: 1 }),
  };
  container.on('keydown', (event) => {
    const step = steps[event.key ?? ''];
    if (!step || !dom(event.target as HTMLElement).is(itemSelector)) return;
    event.preventDefault();
    const items = container.find(itemSelector).filter(':visible');
    // A list wraps around. A grid does not, because that would change the column.
    const next = items.index(event.target as HTMLElement) + step;
    (columns > 1 ? items[next] : items.get(next % items.length))?.focus();
  });
}
