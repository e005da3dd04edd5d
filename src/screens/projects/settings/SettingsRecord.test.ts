import { expect, test, vi } from 'vitest';
import type { Changes } from '~/data/core/CRUDRepository';
import { EntityMapper } from '~/data/core/EntityMapper';
import { Project } from '~/entities/project/Project';
import { SettingsRecord } from './SettingsRecord';

const projectWith = (fields: object, id = 'p') =>
  EntityMapper.toDomainEntity(Project, { id, type: 'project', ...fields });

function makeRecord(fields: object) {
  const world = { stored: projectWith(fields), written: [] as Changes<Project>[], refuses: false };
  const record = new SettingsRecord({
    read: async () => world.stored,
    write: async (_, changes) => (world.refuses ? Promise.reject(new Error('no')) : world.written.push(changes)),
  });
  record.set([world.stored]);
  return { record, world };
}

test('a third edit keeps the second, which the event of the first does not know, and the change of a colleague', async () => {
  const { record, world } = makeRecord({});
  await record.save({ member: 'name' }, 'first');
  await record.save({ member: 'gencontractor' }, 'second');
  record.onAnnounced({ id: 'p', attributes: { name: 'first' } });
  world.stored = projectWith({ attributes: { name: 'theirs' } });
  await record.save({ member: 'genplaner' }, 'third');
  expect(world.written.at(-1)).toEqual({ attributes: { name: 'theirs', gencontractor: 'second', genplaner: 'third' } });
});

test('an edit overtakes no slow one before it, and is sent although that fails', async () => {
  const arrived: unknown[] = [];
  const stored = projectWith({ name: 'old' });
  const record = new SettingsRecord({
    read: async () => stored,
    async write(_, { name }) {
      if (name !== 'last') await new Promise((resolve) => setTimeout(resolve));
      if (name === 'refused') throw new Error('no');
      arrived.push(name);
    },
  });
  record.set([stored]);
  await Promise.allSettled(['slow', 'refused', 'last'].map((name) => record.save({ field: 'name' }, name)));
  expect(arrived).toEqual(['slow', 'last']);
});

test('a refused attribute does not travel with the one that waited behind it', async () => {
  const stored = projectWith({ attributes: { name: 'old' } });
  const write = vi.fn().mockRejectedValueOnce(new Error('no'));
  const record = new SettingsRecord({ read: async () => stored, write });
  record.set([stored]);
  await Promise.allSettled([record.save({ member: 'name' }, 'refused'), record.save({ member: 'genplaner' }, 'next')]);
  expect(write.mock.lastCall![1]).toEqual({ attributes: { name: 'old', genplaner: 'next' } });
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

test('leaving a field as it is, or empty, sends nothing; Sunday is not empty', async () => {
  const { record, world } = makeRecord({ name: 'same' });
  await record.save({ field: 'name' }, 'same');
  await record.save({ field: 'reportCity' }, '');
  await record.save({ member: 'name' }, '');
  await record.save({ field: 'startDayOfWeek' }, 0);
  expect(world.written).toEqual([{ startDayOfWeek: 0 }]);
});
