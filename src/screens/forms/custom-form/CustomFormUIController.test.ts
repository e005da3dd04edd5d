import { beforeEach, expect, test, vi } from 'vitest';
import { Broadcast } from '~/kernel/base/Broadcast';
import { startDataSide } from '~/kernel/ports/startDataSide';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';
import { FormEvents } from '~/vocabulary/events/entities/FormEvents';
import { CustomFormUIControllerClass } from './CustomFormUIController';

const asked: string[] = [];
const read =
  <Answer>(answer: (what: never) => Answer) =>
  async (what: never) => {
    asked.push(String(typeof what === 'object' && !Array.isArray(what) ? 'users' : what));
    return answer(what);
  };
const query = {
  getById: read((id: string) => (id === 'gone' ? undefined : { id, scheme: {} })),
  getAll: read(() => [{ name: 'Боря' }, { name: 'Аня', archivedDate: 1 }]),
  getDictionariesByIds: read((names: string[]) => names.map((dictionaryType) => ({ dictionaryType }))),
};

const user = { type: 'user' };
const dictionary = (dictionaryName: string) => ({ type: 'dictionary', dictionaryName });

beforeEach(() => {
  asked.length = 0;
  startDataSide.fill(async () => {});
  vi.spyOn(DomainContextProvider, 'queryByType').mockReturnValue(query as never);
});

test('a form is read once, until it changes or another user logs in', async () => {
  const forms = new CustomFormUIControllerClass();
  forms.install();
  await Promise.all([forms.getFormById('a'), forms.getFormById('a')]);
  await forms.getFormById('a');
  expect(asked).toEqual(['a']);
  Broadcast.trig(FormEvents.onUpdated, { id: 'a' });
  await forms.getFormById('a');
  Broadcast.trig(CalverinEvents.onLogout);
  await forms.getFormById('a');
  expect(asked).toEqual(['a', 'a', 'a']);
  for (let time = 0; time < 2; time++) expect(await forms.getFormById('gone')).toBeUndefined();
  expect(asked.slice(3)).toEqual(['gone', 'gone']);
});

test('a form reads only the lists that its visible fields need, and the one on the screen only new ones', async () => {
  const forms = new CustomFormUIControllerClass();
  await forms.parseCustomJsonForm({ properties: { a: { ...user, hidden: true }, b: { type: 'text' } } });
  expect(asked).toEqual([]);
  const rows = { type: 'array', items: { type: 'object', properties: { b: dictionary('colours') } } };
  const scheme = { properties: { a: user, group: { type: 'object', properties: { rows } } } };
  const { uiSchema } = await forms.parseCustomJsonForm(scheme);
  expect(uiSchema.a.options.users.map(({ name }: { name: string }) => name)).toEqual(['Аня', 'Боря']);
  expect(asked).toEqual(['users', 'colours']);
  const changed = { properties: { ...scheme.properties, c: dictionary('places') } };
  for (const next of [scheme, changed, scheme]) await forms.parseCustomJsonForm(next, { keepsLists: true });
  expect(asked.slice(2)).toEqual(['places,colours']);
  await Promise.all([forms.parseCustomJsonForm(scheme), forms.parseCustomJsonForm(scheme)]);
  expect(asked.slice(3)).toEqual(['users', 'colours']);
});
