import { afterEach, expect, test } from 'vitest';
import { Broadcast } from '~/kernel/base/Broadcast';
import { ForgeEvents } from '~/vocabulary/events/plans/ForgeEvents';
import { makeModelViewer } from '../../../../local/model-viewer/makeModelViewer';
import type { SampleModel } from '../../../../local/model-viewer/ModelBox';
import { ForgeViewerPresenter } from './ForgeViewerPresenter';
import { registerForgeExtensions } from './loadForgeField';

const MODEL: SampleModel = { role: '2d', boxes: [{ dbId: 1, name: 'wall', at: [0, 0, 0], size: [9, 9, 9] }] };
const WALL = { id: 1, name: 'wall' };

afterEach(() => document.body.replaceChildren());

function open({ tokens = ['old'], ...source }: Partial<Parameters<typeof makeModelViewer>[0]> & { tokens?: string[] }) {
  const asked: string[] = [];
  const library = makeModelViewer({
    readModel: async (_, token) => {
      asked.push(token);
      if (token !== 'good') throw 401;
      return MODEL;
    },
    ...source,
  });
  registerForgeExtensions(library);
  const presenter = new ForgeViewerPresenter({ getToken: async () => tokens.shift()! }, library);
  const changes: unknown[] = [];
  const failures: unknown[] = [];
  const start = (token: string) =>
    presenter.initialize(
      { id: 'm', urn: 'u', token, filename: '' },
      document.body,
      [WALL],
      null,
      (objects) => changes.push(objects),
      () => failures.push(1),
    );
  return { presenter, asked, changes, failures, start };
}

const pickWall = () => Broadcast.trig(ForgeEvents.onSelectObject, [WALL]);
const canvas = () => document.querySelector('canvas');

test('a token that has run out is renewed, and the objects picked before stay', async () => {
  const { presenter, asked, changes, failures, start } = open({ tokens: ['good'] });
  await start('old');
  await expect.poll(() => canvas()?.dataset.places).toContain('wall');
  await expect.poll(() => (pickWall(), changes[0])).toEqual([WALL, WALL]);
  expect([asked, document.querySelectorAll('canvas').length, failures]).toEqual([['old', 'good'], 1, []]);
  presenter.unmount();
  const { length } = changes;
  pickWall();
  expect([changes.length, canvas()]).toEqual([length, null]);
});

test('a second expiry is a failure', async () => {
  const { presenter, asked, failures, start } = open({ tokens: ['old', 'good'] });
  await start('old');
  await expect.poll(() => failures.length).toBe(1);
  expect(asked).toEqual(['old', 'old']);
  presenter.unmount();
});

test('a viewer that is closed while the library starts never appears', async () => {
  let ready!: () => void;
  const { presenter, asked, start } = open({ prepare: () => new Promise<void>((resolve) => (ready = resolve)) });
  const starting = start('good');
  presenter.unmount();
  ready();
  await starting;
  expect([canvas(), asked]).toEqual([null, []]);
});

test('a device that cannot show models asks for none', async () => {
  const { asked, failures, start } = open({ canDraw: () => false });
  await start('good');
  expect([canvas(), asked, failures.length]).toEqual([null, [], 1]);
});
