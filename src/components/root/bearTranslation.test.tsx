import { useState } from 'react';
import { flushSync } from 'react-dom';
import { expect, onTestFinished, test } from 'vitest';
import { bearTranslation } from './bearTranslation';
import { renderRoot } from './renderRoot';

test('a screen that the browser has translated keeps what was typed when texts go and come', () => {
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
        <input />
      </label>
    );
  };
  flushSync(() => onTestFinished(renderRoot(place, <Form />)));
  place.querySelector('input')!.value = 'Kitchen';
  for (const text of place.querySelector('label')!.childNodes)
    if (text instanceof Text) text.replaceWith(document.createElement('font'));
  flushSync(() => check());
  expect([place.querySelector('b')?.textContent, place.querySelector('input')?.value]).toEqual(['Wrong', 'Kitchen']);
});
