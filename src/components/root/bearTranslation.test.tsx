import { useState } from 'react';
import { flushSync } from 'react-dom';
import { expect, onTestFinished, test, vi } from 'vitest';
import { bearTranslation } from './bearTranslation';
import { renderRoot } from './renderRoot';

function translateByBrowser(element: Element): void {
  for (const text of Array.from(element.childNodes).filter(({ nodeType }) => nodeType === Node.TEXT_NODE)) {
    const translated = document.createElement('font');
    translated.textContent = text.nodeValue;
    text.replaceWith(translated);
  }
}

test('a screen that the browser has translated keeps what was typed when its texts go and others come', () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  bearTranslation();
  const place = document.createElement('div');
  let check = () => {};
  const Form = () => {
    const [isWrong, setIsWrong] = useState(false);
    check = () => setIsWrong(true);
    return (
      <label>
        {isWrong && <b>Wrong</b>}
        Name {!isWrong && 'of the room'}
        <input />
      </label>
    );
  };
  flushSync(() => onTestFinished(renderRoot(place, <Form />)));
  place.querySelector('input')!.value = 'Kitchen';
  translateByBrowser(place.querySelector('label')!);
  flushSync(() => check());
  expect([place.querySelector('b')?.textContent, place.querySelector('input')?.value]).toEqual(['Wrong', 'Kitchen']);
});
