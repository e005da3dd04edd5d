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

/** Observers of the page hear of a change when the script that made it has ended. */
const endOfScript = () => Promise.resolve();

test('a screen that the browser has translated keeps what was typed, and shows no old texts, when texts go, change and come', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  bearTranslation();
  const place = document.body.appendChild(document.createElement('div'));
  onTestFinished(() => place.remove());
  let check = () => {};
  const Form = () => {
    const [isWrong, setIsWrong] = useState(false);
    check = () => setIsWrong(true);
    return (
      <label>
        {isWrong && <b>Wrong</b>}
        Name {!isWrong && 'of the room'}
        {isWrong ? ' is missing' : ' is known'}
        <input />
      </label>
    );
  };
  flushSync(() => onTestFinished(renderRoot(place, <Form />)));
  place.querySelector('input')!.value = 'Kitchen';
  translateByBrowser(place.querySelector('label')!);
  await endOfScript();
  flushSync(() => check());
  await endOfScript();
  expect([place.textContent, place.querySelector('input')?.value]).toEqual(['WrongName  is missing', 'Kitchen']);
});
