import { useRef } from 'react';
import { flushSync } from 'react-dom';
import { expect, onTestFinished, test } from 'vitest';
import { renderRoot } from '../root/renderRoot';
import { useIsScrolling } from './useIsScrolling';

function List() {
  const content = useRef<HTMLDivElement>(null);
  return (
    <div ref={content} data-scrolling={useIsScrolling(content, true)}>
      <ul />
    </div>
  );
}

test('a list counts as scrolling until it has come to rest', async () => {
  const place = document.createElement('div');
  flushSync(() => onTestFinished(renderRoot(place, <List />)));
  const isScrolling = () => place.querySelector('div')!.dataset.scrolling;
  // React subscribes after it has drawn.
  await expect.poll(() => (place.querySelector('ul')!.dispatchEvent(new Event('scroll')), isScrolling())).toBe('true');
  await expect.poll(isScrolling).toBe('false');
});
