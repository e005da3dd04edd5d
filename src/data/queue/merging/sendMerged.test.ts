import isEqual from 'fast-deep-equal';
import { expect, test } from 'vitest';
import { BaseApiService } from '~/server/rest/BaseApiService';
import type { PlainItem } from '../../core/entity/PlainItem';
import { readPath } from '../../core/ItemWrites';
import { ApiWriteStrategy } from '../../rest/ApiWriteStrategy';
import { RecordingRestService } from '../../rest/RecordingRestService.testing';
import { applyPatch, readPointer } from '../applyPatch';
import type { PatchData } from '../CommandDto';

const [x, y, z] = ['x', 'y', 'z'].map((name) => ({ name }));
const lists: [string, object, object[]][] = [
  ['begin', {}, []],
  ['begin, where somebody has emptied it,', { rows: null }, []],
  ['go on with', { rows: [z] }, [z!]],
];

/**
 * The way in which a server treats a patch whose tests fail, and what it then stores of two rows that are added at
 * once.
 */
const servers: [string, (holds: boolean) => unknown, object[]][] = [
  ['refuses it', (holds) => !holds && { status: 409 }, [x!, y!]],
  ['fails at it', (holds) => !holds && { status: 500 }, [x!, y!]],
  ['refuses all tests', () => ({ status: 400 }), [y!]],
  ['ignores tests', () => undefined, [y!]],
];

test.each(servers.flatMap((server) => lists.map((list) => [...list, ...server] as const)))(
  'two people %s a list within one round trip',
  async (_, common, known, _server, refuse, added) => {
    let stored: PlainItem = { id: 'i', data: { common } };
    const rest = new RecordingRestService((request, body) => {
      if (!request.startsWith('PATCH')) return [stored];
      const { patch } = body as PatchData;
      const tests = patch.filter(({ op }) => op === 'test');
      const holds = tests.every(({ path, value }) => isEqual(readPath(stored, readPointer(path)), value));
      const refusal = tests.length && refuse(holds);
      if (refusal) throw refusal;
      stored = applyPatch(
        stored,
        patch.filter(({ op }) => op !== 'test'),
      );
      return [stored];
    });
    const writes = new ApiWriteStrategy(new BaseApiService(rest, '/form'));
    const before = stored;
    const add = (row: unknown) => writes.update(before, { id: 'i', data: { common: { rows: [...known, row] } } });
    await Promise.all([add(x), add(y)]);
    expect(stored.data).toEqual({ common: { rows: [...known, ...added] } });
  },
);

test('a table whose rows the form has prepared stays one when two people begin it within one round trip', async () => {
  const rows = [{ of: 'Wall' }, { of: 'Roof' }];
  const form = { scheme: { properties: { rows: { default: rows } } } };
  let stored: PlainItem = { id: 'i', formId: 'f', data: {} };
  const rest = new RecordingRestService((request, body) => {
    if (request.startsWith('PATCH')) stored = applyPatch(stored, (body as PatchData).patch);
    return request.startsWith('GET /forms') ? [form] : [stored];
  });
  const writes = new ApiWriteStrategy(new BaseApiService(rest, '/form'));
  const before = stored;
  const answers = [rows.with(0, { of: 'Wall', is: 'dry' } as never), rows.with(1, { of: 'Roof', is: 'wet' } as never)];
  for (const answered of answers) await writes.update(before, { ...before, data: { rows: answered } });
  expect(stored.data).toEqual({
    rows: [
      { of: 'Wall', is: 'dry' },
      { of: 'Roof', is: 'wet' },
    ],
  });
});
