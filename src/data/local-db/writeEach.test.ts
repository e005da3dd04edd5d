import { expect, test, vi } from 'vitest';
import { writeEach } from './writeEach';

test.each([
  ['a row that is refused is skipped', Infinity, 2],
  ['a disk that becomes full on the way is a failure', 1, 'rejects'],
])('%s', async (_, room, expected) => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const rows: string[] = [];
  const write = async (items: readonly { id: string }[]) => {
    if (items.some(({ id }) => id === 'refused')) throw new Error('refused');
    if (rows.length + items.length > room) throw new Error('full');
    rows.push(...items.map(({ id }) => id));
  };
  const database = { isWritable: async () => rows.length < room };
  const written = writeEach(database, [{ id: 'a' }, { id: 'refused' }, { id: 'b' }], write);
  expect(await written.catch(() => 'rejects')).toBe(expected);
});
