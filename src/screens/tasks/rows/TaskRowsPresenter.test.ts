import { beforeAll, expect, onTestFinished, test, vi } from 'vitest';
import { Broadcast } from '~/kernel/base/Broadcast';
import { startDataSide } from '~/kernel/ports/startDataSide';
import { EntityMapper } from '~/data/core/entity/EntityMapper';
import { Comment } from '~/entities/comment/Comment';
import type { ViewRecord } from '~/components/selection/ViewRecord';
import type { EntityRef } from '~/vocabulary/EntityRef';
import { OnlineCheckEvents } from '~/vocabulary/events/OnlineCheckEvents';
import { SyncServiceEvents } from '~/vocabulary/events/SyncServiceEvents';
import { WebsocketEvents } from '~/vocabulary/events/WebsocketEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import { toOwner } from './owners';
import { TaskRowsPresenter } from './TaskRowsPresenter';

type Row = ViewRecord & { owner: ReturnType<typeof toOwner>; createdAt: number };

const taskOf = (id: string): EntityRef => ({ id, type: 'task', ancestry: '/p:PROJECT' });
const itemOf = (id: string, taskId: string) =>
  EntityMapper.toDomainEntity(Comment, { id, ancestry: `/p:PROJECT/${taskId}:TASK` });

/** Each request waits for the test to answer it. */
class Rows extends TaskRowsPresenter<Comment, Row> {
  protected override readonly itemType = ObjectType.COMMENT;
  readonly requests: { resolve: (items: Comment[]) => void; reject: (failure: Error) => void }[] = [];

  protected override readItems(): Promise<Comment[]> {
    return new Promise((resolve, reject) => this.requests.push({ resolve, reject }));
  }

  isItemRefused = false;

  protected override readItem(id: string): Promise<Comment> {
    return this.isItemRefused ? Promise.reject(new Error('offline')) : Promise.resolve(itemOf(id, id[0]!));
  }

  protected override hasRightToAdd = () => true;

  override toViewDto(items: readonly Comment[]): Row[] {
    return items.map(({ id, owner }) => ({ id, owner: toOwner(owner), createdAt: Number(id[1]) }));
  }

  onItemChanged = (id: string, ancestry?: string) =>
    this.followItem({ id, ancestry }, (item) => this.addOrUpdateItem(item));
  onItemRemoved = (id: string) => this.removeRows({ [id]: true });
  ids = () => this.items.map(({ id }) => id);
}

async function open(taskId: string) {
  const rows = new Rows({});
  onTestFinished(() => rows.close());
  rows.open(taskOf(taskId));
  await vi.waitUntil(() => rows.requests.length === 1);
  return rows;
}

beforeAll(() => startDataSide.fill(() => Promise.resolve()));

test('the late answer for a task that was closed does not reach the next one', async () => {
  const rows = await open('a');
  rows.close();
  rows.open(taskOf('b'));
  await vi.waitUntil(() => rows.requests.length === 2);
  rows.requests[1]!.resolve([itemOf('b1', 'b')]);
  rows.requests[0]!.resolve([itemOf('a1', 'a')]);
  await expect.poll(rows.ids).toEqual(['b1']);
  await rows.onItemChanged('a2');
  expect(rows.ids()).toEqual(['b1']);
});

test('what has changed during a load stands in the list, by its age, although the answer is older', async () => {
  const rows = await open('a');
  const changes = [rows.onItemChanged('a4'), rows.onItemChanged('a3'), rows.onItemRemoved('a1')];
  rows.requests[0]!.resolve([itemOf('a1', 'a'), itemOf('a2', 'a')]);
  await Promise.all(changes);
  expect(rows.ids()).toEqual(['a2', 'a3', 'a4']);
});

test('a list that could not be read is read again once the server is back', async () => {
  const rows = await open('a');
  rows.requests[0]!.reject(new Error('offline'));
  await expect.poll(() => rows.hasFailed).toBe(true);
  Broadcast.trig(OnlineCheckEvents.online);
  await vi.waitUntil(() => rows.requests.length === 2);
  rows.requests[1]!.resolve([itemOf('a1', 'a')]);
  await expect.poll(rows.ids).toEqual(['a1']);
  expect(rows).toMatchObject({ hasFailed: false, isLoading: false });
});

test('a list is read again if an item that was announced could not be read', async () => {
  const rows = await open('a');
  rows.requests[0]!.resolve([itemOf('a1', 'a')]);
  rows.isItemRefused = true;
  await rows.onItemChanged('b1', '/p:PROJECT/b:TASK');
  await new Promise((resolve) => setTimeout(resolve, 1200));
  expect(rows.requests.length, 'an item of another task').toBe(1);
  await Promise.all([rows.onItemChanged('a2', '/p:PROJECT/a:TASK'), rows.onItemChanged('a3')]);
  await vi.waitUntil(() => rows.requests.length === 2);
  rows.requests[1]!.reject(new Error('offline'));
  await expect.poll(() => rows.hasFailed).toBe(true);
  Broadcast.trig(WebsocketEvents.onSocketOpen, { target: { url: '' } }, { id: '', type: '' });
  await vi.waitUntil(() => rows.requests.length === 3);
  rows.requests[2]!.resolve([itemOf('a1', 'a'), itemOf('a2', 'a'), itemOf('a3', 'a')]);
  await expect.poll(rows.ids).toEqual(['a1', 'a2', 'a3']);
});

test('a list that was opened during a download of its items is read again after it', async () => {
  const rows = await open('a');
  rows.requests[0]!.resolve([]);
  Broadcast.trig(SyncServiceEvents.parentWasMoved, [ObjectType.COMMENT]);
  await vi.waitUntil(() => rows.requests.length === 2, 5000);
  rows.requests[1]!.resolve([itemOf('a1', 'a')]);
  await expect.poll(rows.ids).toEqual(['a1']);
});

test('a closed list keeps its rows while the dialog fades out, but not for the next user', async () => {
  const rows = await open('a');
  rows.requests[0]!.resolve([itemOf('a1', 'a')]);
  await expect.poll(() => rows.itemsToRender.length).toBe(1);
  rows.close();
  expect(rows.itemsToRender).toHaveLength(1);
  rows.setTask(null);
  expect(rows.itemsToRender).toEqual([]);
});
