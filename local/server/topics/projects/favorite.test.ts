import { expect, test } from 'vitest';
import { connect } from '../../http/connect.ts';
import { entityPath } from '../../state/entityPath.ts';
import { projects } from '../../sample/places.ts';
import { serveForTests } from '../../serveForTests.ts';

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

test('the older endpoints set and remove the same favourite by type and id', async () => {
  const admin = await connect(`${server.url}/s/older-favorites`, 'admin');
  for (const [method, count] of [
    ['POST', 1],
    ['DELETE', 0],
  ] as const) {
    await admin.send(method, `/rs/favorite/project/${projects.quay.id}`);
    expect(await admin.read(`/favorite?ancestry=${entityPath(projects.quay)}`)).toHaveLength(count);
  }
});
