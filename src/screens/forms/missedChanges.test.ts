import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { Broadcast } from '~/kernel/base/Broadcast';
import type { Release } from '~/kernel/base/Release';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { RouteCommander } from '~/page-framework/router/RouteCommander';
import { ViewListPresenter } from '~/screens/views/page/ViewListPresenter';
import { WebsocketEvents } from '~/vocabulary/events/WebsocketEvents';
import { CheckboardListPresenter } from './checkboards/CheckboardListPresenter';
import { FilledFormsPresenter } from './instances/FilledFormsPresenter';
import { taggedForms } from './instances/taggedForms';

interface ShownList {
  readonly items: readonly { id: string }[];
  open: () => Release;
}

let stored: { id: string }[];
beforeEach(() => {
  stored = [{ id: 'before' }];
  const read = async () => stored;
  const query = { getAll: read, getWhereTags: read, getWhereForms: read, getWhereFormInstanceList: read };
  vi.spyOn(DomainContextProvider, 'queryByType').mockReturnValue({ ...query, getById: async () => ({}) } as never);
  vi.spyOn(RouteCommander, 'getKey').mockReturnValue('permit');
  onTestFinished(() => void vi.restoreAllMocks());
});

function filledForms(): ShownList {
  const presenter = new FilledFormsPresenter(() => {});
  return {
    open: () => presenter.open(),
    get items() {
      return presenter.formInstances.items;
    },
  };
}

test.each<[string, () => ShownList]>([
  ['tagged forms', () => taggedForms('checklist')],
  ['checkboards', () => new CheckboardListPresenter().checkboardList],
  ['views', () => new ViewListPresenter().views],
  ['filled forms', filledForms],
])('an open list of %s shows what colleagues have changed while the socket was down', async (_, make) => {
  const list = make();
  onTestFinished(list.open());
  const ids = () => list.items.map(({ id }) => id);
  await expect.poll(ids).toEqual(['before']);
  stored = [{ id: 'meanwhile' }];
  Broadcast.trig(WebsocketEvents.onSocketOpen, { target: { url: '' } }, { id: 'ann', type: 'user' });
  await expect.poll(ids).toEqual(['meanwhile']);
});
