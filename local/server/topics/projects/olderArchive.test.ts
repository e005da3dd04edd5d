import { expect, test } from 'vitest';
import { connect } from '../../http/connect.ts';
import { projects } from '../../sample/places.ts';
import { serveForTests } from '../../serveForTests.ts';

const server = await serveForTests();

test('the descendants of an archived project are listed as archived, by whoever archived the project', async () => {
  const admin = await connect(`${server.url}/s/older-archive`, 'admin');
  const children = async () =>
    (await admin.send('GET', `/rs/archive/project/${projects.house1.id}?byType=project`)).body;
  expect(await children()).toMatchObject({ response: [] });

  await admin.send('DELETE', '/nrs/project', [projects.riverside.id]);
  const marks = { archivedDate: expect.any(Number), archiveInitiator: { name: 'Анна Соколова' } };
  expect(await children()).toMatchObject({ response: ['Секция А', 'Секция Б'].map((name) => ({ name, ...marks })) });
});
