import { expect, test, vi } from 'vitest';
import { CRUDRepository } from '~/data/core/CRUDRepository';
import { EntityMapper } from '~/data/core/entity/EntityMapper';
import type { PlainItem } from '~/data/core/entity/PlainItem';
import type { ReadStrategy } from '~/data/core/ReadStrategy';
import { Project } from '~/entities/project/Project';
import { SettingsRecord } from './SettingsRecord';

const projectWith = (fields: object, id = 'p') =>
  EntityMapper.toDomainEntity(Project, { id, type: 'project', ...fields });

/** Writes through a real repository, whose stored project changes only when the test says so. */
function makeRecord(fields: object, send: (changes: Partial<PlainItem>) => Promise<unknown> = async () => {}) {
  const world = { stored: projectWith(fields), written: [] as object[], replaced: [] as string[], refuses: false };
  const reader: Partial<ReadStrategy> = { getById: async () => EntityMapper.toPlainObject(world.stored) };
  const projects = new CRUDRepository(Project, reader as ReadStrategy, {
    create: vi.fn(),
    remove: vi.fn(),
    async update(_before, after, changes) {
      if (world.refuses) throw new Error('no');
      await send(changes);
      world.written.push(changes);
      return after;
    },
  });
  const record = new SettingsRecord({
    update: (id, changes) => projects.update({ id }, changes),
    read: async () => world.stored,
    onReplaced: (text) => void world.replaced.push(text),
  });
  record.set([world.stored]);
  return { record, world, projects };
}

test('a third edit keeps the second, which the event of the first does not know, and the change of a colleague', async () => {
  const { record, world, projects } = makeRecord({});
  await record.save({ member: 'name' }, 'first');
  await record.save({ member: 'gencontractor' }, 'second');
  const event = { id: 'p', attributes: { name: 'first' } };
  projects.confirmWrites(event);
  record.onAnnounced(event);
  world.stored = projectWith({ attributes: { name: 'theirs' } });
  await record.save({ member: 'genplaner' }, 'third');
  expect(world.written.at(-1)).toEqual({ attributes: { name: 'theirs', gencontractor: 'second', genplaner: 'third' } });
});

test('an edit overtakes no slow one before it, and is sent although that fails', async () => {
  const { record, world } = makeRecord({ name: 'old' }, async ({ name }) => {
    if (name !== 'last') await new Promise((resolve) => setTimeout(resolve));
    if (name === 'refused') throw new Error('no');
  });
  await Promise.allSettled(['slow', 'refused', 'last'].map((name) => record.save({ field: 'name' }, name)));
  expect(world.written).toEqual([{ name: 'slow' }, { name: 'last' }]);
});

test('a refused attribute does not travel with the one that waited behind it', async () => {
  const { record, world } = makeRecord({ attributes: { name: 'old' } }, vi.fn().mockRejectedValueOnce(new Error('no')));
  await Promise.allSettled([record.save({ member: 'name' }, 'refused'), record.save({ member: 'genplaner' }, 'next')]);
  expect(world.written).toEqual([{ attributes: { name: 'old', genplaner: 'next' } }]);
});

test('after a refusal the form shows the value that was saved before it', async () => {
  const { record, world } = makeRecord({ name: 'old' });
  await record.save({ field: 'name' }, 'saved');
  world.refuses = true;
  await expect(record.save({ field: 'name' }, 'refused')).rejects.toThrow('no');
  expect(record.project?.name).toBe('saved');
});

test('an address of several lines stays when its field of one line is left, until somebody changes it', async () => {
  const { record, world } = makeRecord({ objectAddress: 'Mill Lane 5\r\nGate 2' });
  await record.save({ field: 'objectAddress' }, 'Mill Lane 5 Gate 2', true);
  await record.save({ field: 'objectAddress' }, 'Mill Lane 5 Gate 3', true);
  expect(world.written).toEqual([{ objectAddress: 'Mill Lane 5 Gate 3' }]);
});

test('what was sent shows until its event, and no longer', async () => {
  const { record, world } = makeRecord({ name: 'old' });
  await record.save({ field: 'name' }, 'mine');
  record.set([world.stored]);
  expect(record.project?.name).toBe('mine');
  record.onAnnounced({ id: 'p', name: 'mine' });
  record.set([projectWith({ name: 'theirs' })]);
  expect(record.project?.name).toBe('theirs');
});

test('neither a refused value nor that of another project shows', async () => {
  const { record, world } = makeRecord({ name: 'old' });
  await record.save({ field: 'reportCity' }, 'here');
  world.refuses = true;
  await expect(record.save({ field: 'name' }, 'mine')).rejects.toThrow('no');
  expect(record.project).toMatchObject({ name: 'old', reportCity: 'here' });
  record.set([projectWith({}, 'other')]);
  expect(record.project?.reportCity).toBeUndefined();
});

test('a text that found no connection shows whenever its project does, and is sent later, unless a newer one replaced it', async () => {
  let isOnline = false;
  const { record, world } = makeRecord({ name: 'old' }, async ({ name }) => {
    if (isOnline) return;
    // A gateway may ask for a pause, in a record of its own.
    throw name === 'whole' ? { status: 429, message: '' } : { code: 1000, message: 'Network Error' };
  });
  const typed = ['half', 'whole'].map((name) => record.save({ field: 'name' }, name, true));
  await Promise.allSettled([...typed, record.save({ field: 'startDate' }, 1)]);
  record.set([projectWith({ name: 'other' }, 'other')]);
  expect(record.project?.name).toBe('other');
  record.set([world.stored]);
  expect([record.project?.name, record.project?.startDate]).toEqual(['whole', undefined]);

  // Nothing new to tell the user, who may have gone on to another page.
  await expect(Promise.all(record.sendLost())).resolves.toHaveLength(1);
  isOnline = true;
  await Promise.all(record.sendLost());
  expect([world.written, record.hasLost]).toEqual([[{ name: 'whole' }], false]);
});

test('a text that has waited for the connection leaves what a colleague has entered meanwhile, and its author gets it back', async () => {
  let isOnline = false;
  const { record, world } = makeRecord({ name: 'old', reportCity: 'old' }, async () => {
    if (!isOnline) throw { code: 1000, message: 'Network Error' };
  });
  await Promise.allSettled((['name', 'reportCity'] as const).map((field) => record.save({ field }, 'mine', true)));
  isOnline = true;
  world.stored = projectWith({ name: 'theirs', reportCity: 'old' });
  await Promise.all(record.sendLost());
  expect([world.written, world.replaced, record.hasLost]).toEqual([[{ reportCity: 'mine' }], ['mine'], false]);
});

test('a text that the server was too busy to take is sent when the user leaves its field once more', async () => {
  const { record, world } = makeRecord({ name: 'old' }, vi.fn().mockRejectedValueOnce({ status: 503 }));
  await record.save({ field: 'name' }, 'mine', true).catch(() => {});
  for (let times = 0; times < 2; times++) await record.save({ field: 'name' }, 'mine', true);
  expect(world.written).toEqual([{ name: 'mine' }]);
});

test('leaving a field as it is, or empty, sends nothing; Sunday is not empty', async () => {
  const { record, world } = makeRecord({ name: 'same' });
  await record.save({ field: 'name' }, 'same');
  await record.save({ field: 'reportCity' }, '');
  await record.save({ member: 'name' }, '');
  await record.save({ field: 'startDayOfWeek' }, 0);
  expect(world.written).toEqual([{ startDayOfWeek: 0 }]);
});
