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
  const world = { stored: projectWith(fields), written: [] as object[], refuses: false };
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
  const record = new SettingsRecord((id, changes) => projects.update({ id }, changes));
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
