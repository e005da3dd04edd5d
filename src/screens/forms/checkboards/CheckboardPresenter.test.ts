import { expect, onTestFinished, test, vi } from 'vitest';
import { Broadcast } from '~/kernel/base/Broadcast';
import { FormInstance } from '~/entities/form-instance/FormInstance';
import { Route } from '~/page-framework/router/Route';
import type { UserWithClaims } from '~/server/session/CurrentUser';
import { FormInstanceEvents } from '~/vocabulary/events/FormInstanceEvents';
import { CheckboardPresenter } from './CheckboardPresenter';
import type { CheckboardUIController } from './CheckboardUIController';

const makeCell = (data: Record<string, unknown>) =>
  new FormInstance(
    {
      id: 'cell',
      formId: 'form',
      data,
      metadata: { rowIndex: 0, colIndex: 0, rowElementId: 'floor', colElementId: 'work' },
    },
    { id: 'user' } as UserWithClaims,
  );

/** The server holds `stored`, and answers when it is told to. */
function openBoard() {
  const server = { stored: {} as Record<string, unknown>, answers: [] as (() => void)[] };
  const answer = () => {
    const { stored } = server;
    return new Promise<FormInstance[]>((resolve) => server.answers.push(() => resolve([makeCell(stored)])));
  };
  const dictionary = (dictionaryType: string, id: string) => ({ dictionaryType, values: [{ id }] });
  const controller = {
    getCheckboardById: async () => ({ id: 'board', rowReferenceName: 'floors', columnReferenceName: 'works' }),
    getDictionariesByIds: async () => [dictionary('floors', 'floor'), dictionary('works', 'work')],
    getFormInstanceByParentId: answer,
    getFormInstancesByIds: answer,
    updateFormInstance: async (instance: FormInstance) => {
      server.stored = instance.data as Record<string, unknown>;
      return instance;
    },
  };
  location.hash = '#/checkboard/checkboard-id=board';
  Route.startRoute();
  const presenter = new CheckboardPresenter(() => {}, controller as unknown as CheckboardUIController);
  onTestFinished(presenter.open());
  const send = async () => {
    await vi.waitFor(() => expect(server.answers).not.toEqual([]));
    server.answers.shift()!();
  };
  return { server, presenter, send, getData: () => presenter.getFormInstance('cell')?.data };
}

test('a change that is announced while the board loads is read after it', async () => {
  const { server, presenter, send, getData } = openBoard();
  await vi.waitFor(() => expect(server.answers).toHaveLength(1));
  server.stored = { status: 'new' };
  Broadcast.trig(FormInstanceEvents.onUpdated, { id: 'cell' });
  await send();
  await vi.waitFor(() => expect(presenter.loadingCheckboard).toBe(false));
  expect(getData()).toEqual({});
  await send();
  await vi.waitFor(() => expect(getData()).toEqual({ status: 'new' }));
});

test('an answer from before a save does not bring back what the user has changed', async () => {
  const { server, presenter, send, getData } = openBoard();
  await send();
  await vi.waitFor(() => expect(presenter.loadingCheckboard).toBe(false));
  Broadcast.trig(FormInstanceEvents.onUpdated, { id: 'cell' });
  await vi.waitFor(() => expect(server.answers).toHaveLength(1));
  await presenter.updateFormInstance(makeCell({ remark: 'Done' }));
  await send();
  await send();
  await vi.waitFor(() => expect(server.answers).toEqual([]));
  expect(getData()).toEqual({ remark: 'Done' });
});
