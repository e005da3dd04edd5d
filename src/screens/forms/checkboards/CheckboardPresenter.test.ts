import { expect, onTestFinished, test, vi } from 'vitest';
import { Broadcast } from '~/kernel/base/Broadcast';
import { FormInstance } from '~/entities/form-instance/FormInstance';
import type { HookSource } from '~/data/hooks/EntityWithHooks';
import { Route } from '~/page-framework/router/Route';
import type { UserWithClaims } from '~/server/session/CurrentUser';
import { FormInstanceEvents } from '~/vocabulary/events/entities/FormInstanceEvents';
import { OnlineCheckEvents } from '~/vocabulary/events/OnlineCheckEvents';
import { WebsocketEvents } from '~/vocabulary/events/WebsocketEvents';
import { HOOK_TYPE } from '~/vocabulary/HOOK_TYPE';
import { CheckboardPresenter } from './CheckboardPresenter';
import type { CheckboardUIController } from './CheckboardUIController';

const makeCell = (
  data: Record<string, unknown>,
  hooks?: readonly HookSource[],
  floor: number | string = 0,
  rowIndex = 0,
) =>
  new FormInstance(
    {
      id: floor ? `cell ${floor}` : 'cell',
      formId: 'form',
      data,
      metadata: { rowIndex, colIndex: 0, rowElementId: floor, colElementId: 'work', statusField: 'status' },
    },
    { id: 'user' } as UserWithClaims,
    hooks,
  );

/** The server holds `stored`, and answers when it is told to. */
function openBoard(hooks?: readonly HookSource[], address = '#/checkboard/checkboard-id=board') {
  const server = {
    stored: {} as Record<string, unknown>,
    floors: [0] as (number | string)[],
    answers: [] as (() => void)[],
  };
  const answer = (isWanted: (cell: FormInstance) => boolean) => {
    const cells = server.floors.map((floor, index) => makeCell(server.stored, hooks, floor, index)).filter(isWanted);
    return new Promise<FormInstance[]>((resolve) => server.answers.push(() => resolve(cells)));
  };
  const dictionary = (dictionaryType: string, ...ids: unknown[]) => ({
    dictionaryType,
    values: ids.map((id) => ({ id })),
  });
  const controller = {
    getCheckboardById: async () => ({ id: 'board', rowReferenceName: 'floors', columnReferenceName: 'works' }),
    getDictionariesByIds: async () => [
      dictionary('floors', ...server.floors),
      dictionary('works', 'work'),
      dictionary('status', 'new', 'done'),
    ],
    getFormInstanceByParentId: () => answer(() => true),
    getFormInstancesByIds: (ids: readonly string[]) => answer(({ id }) => ids.includes(id)),
    updateFormInstance: async (instance: FormInstance) => {
      server.stored = instance.data as Record<string, unknown>;
      return instance;
    },
  };
  location.hash = address;
  Route.startRoute();
  const presenter = new CheckboardPresenter(() => {}, controller as unknown as CheckboardUIController);
  onTestFinished(presenter.open());
  const send = async () => {
    await vi.waitFor(() => expect(server.answers).not.toEqual([]));
    server.answers.shift()!();
  };
  return { server, controller, presenter, send, getStatus: () => presenter.getStatus('cell')?.id };
}

test('a change that is announced while the board loads is read after it', async () => {
  const { server, presenter, send, getStatus } = openBoard();
  await vi.waitFor(() => expect(server.answers).toHaveLength(1));
  server.stored = { status: 'new' };
  Broadcast.trig(FormInstanceEvents.onUpdated, { id: 'cell' });
  await send();
  await vi.waitFor(() => expect(presenter.loadingCheckboard).toBe(false));
  expect(getStatus()).toBeUndefined();
  await send();
  await vi.waitFor(() => expect(getStatus()).toBe('new'));
});

test('what others have accepted while the app was offline is read when the connection is back', async () => {
  const { server, presenter, send, getStatus } = openBoard();
  await send();
  await vi.waitFor(() => expect(presenter.loadingCheckboard).toBe(false));
  Broadcast.trig(OnlineCheckEvents.offline, false);
  server.stored = { status: 'done' };
  Broadcast.trig(WebsocketEvents.onSocketOpen, { target: { url: '' } }, { id: 'user', type: 'user' });
  await send();
  await vi.waitFor(() => expect(getStatus()).toBe('done'));
});

test('a change whose reading has failed is read with the next one', async () => {
  const { server, controller, presenter, send, getStatus } = openBoard();
  server.floors = [0, 1];
  await send();
  await vi.waitFor(() => expect(presenter.loadingCheckboard).toBe(false));
  server.stored = { status: 'done' };
  const read = vi.spyOn(controller, 'getFormInstancesByIds').mockRejectedValueOnce(new Error('Bad gateway'));
  Broadcast.trig(FormInstanceEvents.onUpdated, { id: 'cell' });
  await vi.waitFor(() => expect(read).toHaveBeenCalledTimes(1));
  Broadcast.trig(FormInstanceEvents.onUpdated, { id: 'cell 1' });
  await send();
  await vi.waitFor(() => expect(getStatus()).toBe('done'));
});

test('a phone goes on showing the chosen row when another has been deleted', async () => {
  const { server, presenter, send } = openBoard();
  server.floors = [0, 1, 2];
  await send();
  await vi.waitFor(() => expect(presenter.rowDictionary.values).toHaveLength(3));
  presenter.setCurrentRowValueIndex(1);
  server.floors = [1, 2];
  void presenter.reload();
  await send();
  await vi.waitFor(() => expect(presenter.rowDictionary.values).toHaveLength(2));
  expect(presenter.currentRowValueIndex).toBe(0);
});

test('a phone finds the row whose name its keyboard suggests, and leaves the text in the field as it was typed', () => {
  const { presenter } = openBoard();
  const values = ['Basement', 'Roof'].map((name, id) => ({ id, name }));
  Object.assign(presenter, { rowDictionary: { values } });
  presenter.onEnterSearchValue('Roof ');
  expect([presenter.searchValue, presenter.sortedRowCells]).toEqual(['Roof ', [values[1]]]);
});

test('a phone comes back to the row of the last visit, also if it has ended the app and lost its latest storage', async () => {
  const visit = async (address?: string) => {
    const { server, presenter, send } = openBoard([], address);
    server.floors = [0, 1, 'Этаж 2/3'];
    await send();
    await vi.waitFor(() => expect(presenter.rowDictionary.values).toHaveLength(3));
    return presenter;
  };
  (await visit()).setCurrentRowValueIndex(2);
  const { hash } = location;
  expect((await visit()).currentRowValueIndex).toBe(2);
  localStorage.clear();
  expect((await visit(hash)).currentRowValueIndex).toBe(2);
});

test('an answer from before a save does not bring back what the user has changed', async () => {
  const { server, presenter, send, getStatus } = openBoard();
  await send();
  await vi.waitFor(() => expect(presenter.loadingCheckboard).toBe(false));
  Broadcast.trig(FormInstanceEvents.onUpdated, { id: 'cell' });
  await vi.waitFor(() => expect(server.answers).toHaveLength(1));
  await presenter.updateFormInstance(makeCell({ status: 'done' }));
  await send();
  await send();
  await vi.waitFor(() => expect(server.answers).toEqual([]));
  expect(getStatus()).toBe('done');
});

test('a cell shows its stored status until its form has corrected it', async () => {
  const hook = () => (argument: unknown) => ({ ...(argument as { item: object }).item, data: { status: 'done' } });
  const { server, presenter, send, getStatus } = openBoard([{ hookType: HOOK_TYPE.ON_CHANGE, hook }]);
  server.stored = { status: 'new' };
  await send();
  await vi.waitFor(() => expect(getStatus()).toBe('new'));
  await presenter.runHooks(['cell']);
  expect(getStatus()).toBe('done');
});
