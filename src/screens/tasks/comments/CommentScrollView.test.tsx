import { createRoot } from 'react-dom/client';
import { flushSync } from 'react-dom';
import { expect, onTestFinished, test } from 'vitest';
import { speakInTests } from '~/i18n/speakInTests.testing';
import { ScreenProviders } from '~/components/root/ScreenProviders';
import type { CommentRow } from './CommentRow';
import { CommentScrollView } from './CommentScrollView';

const COUNT = 120;
const owner = { id: 'u', name: 'Clarke', isSelected: false, avatar: '', organization: '', isArchived: false };

const makeComment = (index: number, itsMe = false): CommentRow => ({
  id: `${index}`,
  name: '',
  isSelected: false,
  text: `Remark ${index}. `.repeat(1 + (index % 30)),
  createdAt: index,
  createdDate: `Day ${Math.floor(index / 7)}`,
  createdTime: '10:00',
  owner,
  itsMe,
  isArchived: false,
  actions: [],
});

test('older comments are drawn as the user scrolls up, and none that come or go move what he reads', async () => {
  speakInTests('en');
  const place = document.body.appendChild(document.createElement('div'));
  place.style.cssText = 'position: fixed; inset: 0 0 auto; display: flex; flex-direction: column; height: 400px';
  const root = createRoot(place);
  onTestFinished(() => {
    root.unmount();
    place.remove();
  });
  const draw = (comments: readonly CommentRow[]) =>
    flushSync(() =>
      root.render(
        <ScreenProviders>
          <CommentScrollView comments={comments} />
        </ScreenProviders>,
      ),
    );
  const rows = () => [...place.querySelectorAll('li')];
  const bottomOf = (row: Element) => Math.round(row.getBoundingClientRect().bottom);
  const topRow = () => rows().find((row) => bottomOf(row) > 0)!;
  const frame = () => new Promise(requestAnimationFrame);

  const comments = Array.from({ length: COUNT }, (_, index) => makeComment(index));
  draw(comments);
  await frame();
  const area = place.firstElementChild!;
  const endGap = 400 - bottomOf(rows().at(-1)!);
  expect(endGap).toBeLessThan(30);
  expect(rows().length).toBeLessThan(COUNT / 2);
  const oldest = rows()[0]!;
  draw([...comments, ...Array.from({ length: 20 }, (_, index) => makeComment(COUNT + index))]);
  expect(oldest.isConnected, 'after many new ones').toBe(true);
  draw(comments);

  while (rows().length < COUNT) {
    area.scrollTop = -area.scrollHeight;
    const [read, count] = [topRow(), rows().length];
    const before = bottomOf(read);
    await expect.poll(() => rows().length).toBeGreaterThan(count);
    expect(bottomOf(read)).toBe(before);
  }
  expect(rows()[0]!.textContent).toContain('Remark 0.');

  const read = topRow();
  const before = bottomOf(read);
  const others = [...comments, makeComment(COUNT)];
  draw(others);
  expect(bottomOf(read), 'a colleague has written').toBe(before);
  draw(others.toSpliced(-2, 1));
  expect(bottomOf(read), 'one was deleted').toBe(before);
  draw([...others, makeComment(COUNT + 1, true)]);
  expect(400 - bottomOf(rows().at(-1)!), 'the user has written').toBe(endGap);
});
