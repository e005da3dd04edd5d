import { expect, test } from 'vitest';
import { connect } from '../../http/connect.ts';
import { serveForTests } from '../../serveForTests.ts';

const server = await serveForTests();
const foreman = await connect(`${server.url}/s/forms`, 'petrov');
const read = async (path: string) => (await foreman.send('GET', `/platform${path}`)).body;
const namesOf = async (query: string) =>
  ((await read(`/references/items/places?${query}`)) as { data: { name: string }[] }).data.map(({ name }) => name);

test('a dictionary is read by level, by text and in pages', async () => {
  expect(await namesOf('filter[parent_id][_null]=true&sort=-name')).toEqual([
    'Подземный паркинг',
    'Корпус 2',
    'Корпус 1',
  ]);
  const found = (await read(`/references/items/places?search=${encodeURIComponent('корпус 1')}&limit=-1`)) as {
    data: { id: string; name: string; parent_id: string | null }[];
  };
  const [house, floor] = found.data;
  expect([house!.name, floor!.parent_id]).toEqual(['Корпус 1', house!.id]);
  expect(await namesOf(`filter[parent_id][_eq]=${house!.id}&offset=1&limit=2`)).toEqual(['1 этаж', '2 этаж']);
  expect(await namesOf(`filter[id][_in]=${floor!.id},${house!.id}`)).toHaveLength(2);
});

test('a filled form names what it belongs to, wherever that is kept', async () => {
  const form = { id: 'a'.repeat(24), formId: 'f', parentId: 'board', data: { volume: 3 } };
  await foreman.send('POST', '/platform/form-instances', form);
  expect(await read('/form-instances/search?parentId.eq=board')).toMatchObject([form]);
});
