import { expect, onTestFinished, test } from 'vitest';
import { EventBus } from '~/kernel/base/EventBus';
import { Suspend } from '~/kernel/base/Suspend';
import { notify } from '~/kernel/ports/notify';
import { FavoriteCollectionClass } from './FavoriteCollection';

test('a favourite changes only when the server agrees; a failure is shown', () => {
  const notices: unknown[] = [];
  onTestFinished(notify.fill((_kind, text) => void notices.push(text)));
  let request = new Suspend();
  const send = () => (request = new Suspend());
  const favorites = new FavoriteCollectionClass(new EventBus('favorites-test'), { post: send, remove: send });

  favorites.changeState('p', 'project');
  request.reject({ error: true, clientCode: 0, message: 'system.checkServConn' });
  expect([favorites.isExist('p', 'project'), notices]).toEqual([false, ['system.checkServConn']]);

  for (const isMarked of [true, false]) {
    favorites.changeState('p', 'project');
    expect(favorites.isExist('p', 'project')).toBe(!isMarked);
    request.resolve({});
    expect(favorites.isExist('p', 'project')).toBe(isMarked);
  }
});
