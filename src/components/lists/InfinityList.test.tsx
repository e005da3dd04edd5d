import Grid from '@mui/material/Grid';
import { flushSync } from 'react-dom';
import { createRoot, type Root } from 'react-dom/client';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { InfinityList, type InfinityListProps } from './InfinityList';

const ITEMS = Array.from({ length: 45 }, (_, index) => index);

let view: HTMLElement;
let root: Root;

function draw(props: Partial<InfinityListProps<number>>, rowHeight = 50): void {
  const renderItem = (item: number) => <p key={item} style={{ height: rowHeight, margin: 0, overflow: 'hidden' }} />;
  flushSync(() => root.render(<InfinityList items={ITEMS} renderItem={renderItem} {...props} />));
}

const rows = () => view.querySelectorAll('p').length;
/** Long enough for the browser to tell what is in view, and for the list to answer. */
async function frames(): Promise<void> {
  for (let frame = 0; frame < 5; frame++) await new Promise(requestAnimationFrame);
}
async function scrollTo(top: number): Promise<void> {
  view.scrollTop = top;
  await frames();
}

beforeEach(() => {
  view = document.body.appendChild(document.createElement('div'));
  view.style.cssText = 'position: fixed; inset: 0 0 auto; height: 200px; overflow: auto';
  root = createRoot(view);
});

afterEach(() => {
  root.unmount();
  view.remove();
});

test.each([
  ['in memory', {}],
  ['of an owner who has nothing more to load', { hasMore: () => false, onShowMore: () => Promise.reject(new Error()) }],
])('items %s are drawn by twenties, and by twenties again after a reset', async (_, paging) => {
  draw(paging);
  await frames();
  for (const [before, after] of [
    [20, 40],
    [40, 45],
  ]) {
    expect(rows()).toBe(before);
    await scrollTo(1e5);
    await expect.poll(rows).toBe(after);
  }
  await scrollTo(0);
  draw({ ...paging, resetScroll: true });
  expect(rows()).toBe(20);
});

test('a list that grows upward adds at its top, and nothing moves under the reader', async () => {
  Object.assign(view.style, { display: 'flex', flexDirection: 'column-reverse' });
  draw({ useNewScroller: true, InfiniteScrollProps: { inverse: true } });
  const topOf = (row: number) => view.querySelectorAll('p')[row]!.getBoundingClientRect().top;
  await frames();
  expect([rows(), topOf(0)]).toEqual([20, 150]);
  await scrollTo(-1e5);
  await expect.poll(rows).toBe(40);
  await frames();
  expect([rows(), topOf(19)]).toEqual([40, 0]);
});

test('a grid takes its settings, and grows like a list', async () => {
  const renderItem = (item: number) => <Grid key={item} component="p" size={6} sx={{ height: 60, m: 0 }} />;
  draw({ element: Grid, renderItem, InfiniteScrollProps: { container: true, spacing: 1, useWindow: false } });
  await frames();
  expect([rows(), view.scrollHeight]).toEqual([20, 10 * 60 + 9 * 8]);
  await scrollTo(1e5);
  await expect.poll(rows).toBe(40);
});

test('a window that is too tall to scroll is filled', async () => {
  draw({}, 2);
  await expect.poll(rows).toBe(45);
});

test('after a failure it asks again when the end comes back into view, and not before', async () => {
  const onShowMore = vi.fn().mockRejectedValueOnce(new Error('offline')).mockResolvedValue(undefined);
  const hasMore = () => true;
  draw({ items: ITEMS.slice(0, 20), onShowMore, hasMore });
  await scrollTo(1e5);
  await expect.poll(() => view.querySelector('button')).toBeTruthy();
  await frames();
  expect([onShowMore.mock.calls.length, rows()]).toEqual([1, 20]);

  await scrollTo(0);
  await scrollTo(1e5);
  await expect.poll(() => onShowMore.mock.calls.length).toBe(2);
});

test('an owner is asked for more only when all that he has loaded is drawn', async () => {
  const onShowMore = vi.fn().mockResolvedValue(undefined);
  draw({ onShowMore, hasMore: () => true });
  for (const drawn of [40, 45]) {
    expect(onShowMore).not.toHaveBeenCalled();
    await scrollTo(1e5);
    await expect.poll(rows).toBe(drawn);
  }
  await scrollTo(1e5);
  await expect.poll(() => onShowMore.mock.calls.length).toBeGreaterThan(0);
});
