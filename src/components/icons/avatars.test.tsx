import { flushSync } from 'react-dom';
import type { ReactNode } from 'react';
import { afterEach, expect, test } from 'vitest';
import { translate } from '~/i18n/translate';
import { renderRoot } from '../root/renderRoot';
import { AbbreviateNumber } from './AbbreviateNumber';
import { IconByValue } from './IconByValue';
import { LetterUserAvatar } from './LetterUserAvatar';
import { UserAvatar } from './UserAvatar';
import { VyxIcon } from './VyxIcon';

const place = document.createElement('div');
let end = () => {};

function draw(node: ReactNode): HTMLElement {
  flushSync(() => (end = renderRoot(place, node)));
  return place;
}

afterEach(() => end());

test.each([
  ['Иван Петров', 'ИП'],
  ["anna-maria o'neil smith", 'AO'],
  ['Admin', 'A'],
  ['', ''],
])('the initials of %j', (name, initials) => {
  expect(draw(<LetterUserAvatar name={name} />).textContent).toBe(initials);
});

test.each([
  ['a photo', { avatar: '/mark.svg', name: 'Ann Lee' }, 'img', ''],
  ['a name only', { name: 'Ann Lee' }, '[style*="background"]', 'AL'],
  ['neither', {}, 'svg', ''],
])('a person with %s', (_, person, drawing, text) => {
  const drawn = draw(<UserAvatar {...person} isArchivedUser />);
  expect(drawn.querySelector(drawing)).not.toBeNull();
  expect(drawn.textContent).toMatch(new RegExp(`^${text}.+`));
});

test.each([{ avatar: '/mark.svg' }, {}])('beside a written name only the archive badge is read: %j', (photo) => {
  const drawn = draw(<UserAvatar {...photo} name="Ann Lee" isArchivedUser isNameBeside />);
  drawn.querySelector('[aria-hidden=true]')!.remove();
  expect(drawn.querySelector('img')).toBeNull();
  expect(drawn.textContent).toBe(translate.getTranslate('project.archiveNoun'));
});

test('icons are found by the names that data carries; an unknown one shows nothing', () => {
  const names = [...Object.values(VyxIcon), 'Unknown', 'constructor', null];
  const drawn = draw(names.map((name) => <IconByValue key={name} value={name} />));
  expect(drawn.querySelectorAll('svg')).toHaveLength(101);
});

test.each([
  [9999, '9999'],
  [12_345, '12K'],
  [999_999, '1M'],
  [undefined, ''],
])('the count %j in a ring', (count, text) => {
  expect(AbbreviateNumber(count)).toBe(text);
});
