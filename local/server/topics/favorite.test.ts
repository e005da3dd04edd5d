import { expect, test } from 'vitest';
import { connect } from '../connect.ts';
import { serveForTests } from '../serveForTests.ts';

const server = await serveForTests();

test('a favourite belongs to one user and is removed by the path of what it marks', async () => {
  const space = `${server.url}/s/favorites`;
  const [orlova, admin] = [await connect(space, 'orlova'), await connect(space, 'admin')];
  const [marked] = await orlova.read('/favorite?entityType=project');
  const path = marked!.ancestry as string;
  expect(await admin.read(`/favorite?ancestry=${path}`)).toEqual([]);
  expect((await admin.send('POST', '/nrs/favorite', { ancestry: path })).body).toMatchObject({ entityType: 'project' });
  await orlova.send('DELETE', '/nrs/favorite', [path]);
  expect(await orlova.read(`/favorite?ancestry=${path}`)).toEqual([]);
  expect(await admin.read(`/favorite?ancestry=${path}`)).toHaveLength(1);
});
