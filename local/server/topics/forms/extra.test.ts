import { expect, test } from 'vitest';
import { connect } from '../../http/connect.ts';
import { idOf } from '../../sample/idOf.ts';
import { serveForTests } from '../../serveForTests.ts';

const server = await serveForTests();

test('counts the tasks of a project, alone or with those below it', async () => {
  const admin = await connect(`${server.url}/s/extra`, 'admin');
  const [house] = await admin.read('/project?name=Корпус 1');
  const summary = async (includeChild: boolean) =>
    (await admin.read(`/extra/project?ids=${house!.id as string}&includeChild=${includeChild}`))[0];
  const counts = (opened: number, completed: number, verified: number) =>
    Object.entries({ opened, completed, verified }).map(([state, count]) => ({ state, count }));

  expect(await summary(false)).toMatchObject({ hasDocumentation: false, stateCounter: counts(0, 0, 0) });
  expect(await summary(true)).toMatchObject({ hasDocumentation: true, stateCounter: counts(9, 5, 3) });
  expect(await admin.read(`/extra/task?ids=${idOf('task 0')},${idOf('task 1')}`)).toEqual([
    { taskId: idOf('task 0'), hasImage: true, hasReport: true, hasComment: true },
    { taskId: idOf('task 1'), hasImage: false, hasReport: false, hasComment: true },
  ]);
});
