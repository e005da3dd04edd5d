import { expect, test } from 'vitest';
import { connect } from '../../http/connect.ts';
import { serveForTests } from '../../serveForTests.ts';

const server = await serveForTests();

test('a busy site has thousands of tasks, the same in each space, whose authors can be chosen from', async () => {
  const admin = await connect(`${server.url}/s/busy-one`, 'admin');
  const other = await connect(`${server.url}/s/busy-two`, 'admin');
  const path = '/task/find?parentPath=/&limit=0&sort=code:abc';
  const titlesOf = (tasks: { title?: unknown }[]) => tasks.map(({ title }) => title);
  const titles = titlesOf(await admin.read(path));
  expect(titles.length).toBeGreaterThan(3000);
  expect(titles).toEqual(titlesOf(await other.read(path)));

  const inspector = await connect(`${server.url}/s/few`, 'clarke');
  const organizations = async (conditions: string) =>
    (await inspector.read(`/task/filter/authorOrganization?${conditions}`)).map(({ name }) => name);
  expect(await organizations('parentPath=/')).toEqual(['СтройГрад']);
  expect(await organizations('titleOrCode=nothing')).toEqual([]);
});
