import { expect, test } from 'vitest';
import { PageDialogs } from './PageDialogs';

test('a link opens once a dialog has gone by itself, as after its document was made', async () => {
  const release = PageDialogs.add(() => new Promise(() => {}));
  const closing = PageDialogs.closeAll();
  release();
  expect(await closing).toBe(true);
});
