import { flushSync } from 'react-dom';
import { createRoot } from 'react-dom/client';
import { expect, onTestFinished, test } from 'vitest';
import { ScreenProviders } from '../../root/ScreenProviders';
import { DrawingTreeItem } from './DrawingTreeItem';

test('a long name and its folders can be read to their ends on a phone, where others may differ', () => {
  const place = document.body.appendChild(document.createElement('div'));
  place.style.width = '320px';
  const root = createRoot(place);
  onTestFinished(() => {
    root.unmount();
    place.remove();
  });
  const name = 'House 1, section 2, twelfth floor, flat 145';
  const row = (
    <DrawingTreeItem title={name} subTitle={`${name}, ${name}`} classes={{ title: 'text', description: 'text' }} />
  );
  flushSync(() => root.render(<ScreenProviders>{row}</ScreenProviders>));
  const texts = [...place.querySelectorAll('.text')];
  const isWhole = (text: Element) => text.scrollWidth <= text.clientWidth && text.scrollHeight <= text.clientHeight;
  expect(texts.map(isWhole)).toEqual([true, true]);
});
