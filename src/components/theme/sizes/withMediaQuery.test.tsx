import { afterEach, expect, test } from 'vitest';
import { flushSync } from 'react-dom';
import { renderRoot } from '../../root/renderRoot';
import { withMediaQuery } from './withMediaQuery';

const place = document.createElement('div');
const Screen = withMediaQuery(({ isWideScreen }: { isWideScreen?: boolean }) => <p>{String(isWideScreen)}</p>, 'all');
let end = () => {};

afterEach(() => end());

test.each([
  ['is told that the query matches', {}, 'true'],
  ['takes what its caller says', { isWideScreen: false }, 'false'],
])('a component %s', (_, props, expected) => {
  flushSync(() => (end = renderRoot(place, <Screen {...props} />)));
  expect(place.textContent).toBe(expected);
});
