import { flushSync } from 'react-dom';
import { createRoot } from 'react-dom/client';
import { expect, onTestFinished, test } from 'vitest';
import { PostType } from '~/entities/feed/PostType';
import { TextType } from './TextType';

test.each([
  [PostType.Link, 'https://a.example/1\nhttps://a.example/2', ['https://a.example/1', 'https://a.example/2']],
  [PostType.Link, 'javascript:alert(1)', []],
  [PostType.Message, 'https://a.example', []],
])('a %s post %j leads to %j', (type, text, addresses) => {
  const place = document.createElement('div');
  const root = createRoot(place);
  onTestFinished(() => root.unmount());
  flushSync(() => root.render(<TextType type={type} body={{ [type]: text }} />));
  expect(Array.from(place.querySelectorAll('a'), ({ href }) => href)).toEqual(addresses);
  expect(place.textContent).toBe(text);
});
