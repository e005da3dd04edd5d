import { beforeAll, expect, test } from 'vitest';
import { speakInTests } from '~/i18n/speakInTests.testing';
import { translate } from '~/i18n/translate';
import { INSPECTION_REQUEST_DEFAULT_FILTERS, type ListFilters } from '../list/ListFilters';
import { getChipLabel } from './getChipLabel';

beforeAll(() => speakInTests('en'));

const names = { users: [{ id: 'ann', name: 'Ann' }], statuses: [{ id: 'new', name: 'New' }] };
const ids = (count: number) => Array.from({ length: count }, (_, index) => `id ${index}`);

test.each<[Partial<ListFilters>, ru: string, en: string]>([
  [{ title: 'A & B' }, 'A & B', 'A & B'],
  [{ owner: ['ann'] }, 'Ann', 'Ann'],
  [{ owner: ids(3) }, '3 автора', '3 Authors;'],
  [{ owner: ids(7) }, '7 авторов', '7 Authors;'],
  [{ assignedTo: ids(2) }, '2 ответственных', '2 assigned'],
  [{ status: ['new'] }, 'New', 'New'],
  [{ status: ['removed'] }, '', ''],
  [{ status: ids(3) }, '3 статуса', '3 statuses'],
  [{ createdDate: { startTime: 1 } }, '', ''],
])('the chip of %j', (filter, ru, en) => {
  const [type] = Object.keys(filter) as [keyof ListFilters];
  const label = () => getChipLabel(type, { ...INSPECTION_REQUEST_DEFAULT_FILTERS, ...filter }, names);
  translate.setLang('ru');
  expect(label()).toBe(ru);
  translate.setLang('en');
  expect(label()).toBe(en);
});
