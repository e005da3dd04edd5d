import { expect, test } from 'vitest';
import { TaskController } from './TaskController';

type Parts = ConstructorParameters<typeof TaskController>[0];

test('tasks count as archived when the server accepts the request with an empty answer', async () => {
  const service = { remove: async () => false } as unknown as Parts['service'];
  const controller = new TaskController({ service, repository: {} as Parts['repository'] });
  expect(await controller.archiveTasks(['a'])).toBe(true);
});
