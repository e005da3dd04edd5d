import { beforeEach, expect, test, vi } from 'vitest';
import { Broadcast } from '~/kernel/base/Broadcast';
import { NO_CONNECTION_CODE } from '~/server/rest/failures/RequestFailure';
import { RouteEvents } from '~/vocabulary/events/pages/RouteEvents';
import { PageInstanceStorage } from '../pages/PageInstanceStorage';
import { Route } from '../router/Route';
import { askNameToSave, type NameRequest } from './askName';

let address: string;
const popup = {
  shown: false,
  showPopup: () => Object.assign(popup, { shown: true }),
  prepare: vi.fn<(request: NameRequest) => void>(),
};

beforeEach(() => {
  address = '/works';
  popup.prepare.mockClear();
  vi.spyOn(console, 'error').mockImplementation(() => {});
  vi.spyOn(PageInstanceStorage, 'requirePage').mockReturnValue(popup as never);
  vi.spyOn(Route, 'location').mockImplementation(() => address);
  return () => vi.restoreAllMocks();
});

test.each([
  ['after a refusal', { status: 400 }, '/works', ['', 'Typed']],
  ['not after a lost answer: it may be saved', { code: NO_CONNECTION_CODE }, '/works', ['']],
  ['not on another page', { status: 400 }, '/tasks', ['']],
])('the question returns with the typed name once the popup has closed: %s', async (_, failure, next, expected) => {
  const asked = () => popup.prepare.mock.calls.map(([{ typedName = '' }]) => typedName);
  askNameToSave({ title: '', placeholder: '', callbackFunction: () => Promise.reject(failure) });
  void popup.prepare.mock.lastCall![0].callbackFunction('Typed');
  await new Promise((resolve) => setTimeout(resolve));
  expect(asked()).toEqual(['']);
  popup.shown = false;
  address = next;
  Broadcast.trig(RouteEvents.changed, next);
  await new Promise((resolve) => setTimeout(resolve));
  expect(asked()).toEqual(expected);
});

test('only a changed name is saved: a colleague may have renamed the item meanwhile', () => {
  const callbackFunction = vi.fn();
  askNameToSave({ title: '', placeholder: '', itemName: 'Walls', callbackFunction });
  for (const name of ['Walls', 'Roof']) void popup.prepare.mock.lastCall![0].callbackFunction(name);
  expect(callbackFunction.mock.calls).toEqual([['Roof']]);
});
