import { makeTimeLogger } from '~/kernel/base/makeTimeLogger';
import type { Task } from '~/entities/task/Task';
import { reportTime } from '~/offline-store/store/pulls/reportTime';
import { ObjectType } from '~/vocabulary/ObjectType';
import type { AttachmentItem } from './AttachmentRow';

const compare = (a: string, b: string) => Number(a > b) - Number(a < b);

/** Sorts in place: uploads first, then the files task by task, the newest of each task first. */
export function sortAttachments(items: AttachmentItem[]): void {
  const isPending = ({ type }: AttachmentItem) => Number(type === 'upload');
  const dateOf = (item: AttachmentItem) => ('uploadDate' in item && item.uploadDate) || 0;
  const timer = makeTimeLogger('tab-attach');
  items.sort(
    (a, b) => isPending(b) - isPending(a) || compare(b.parentId ?? '', a.parentId ?? '') || dateOf(b) - dateOf(a),
  );
  timer.portionTimer('sort');
  reportTime(timer, 'tab-attach', 'sort in', items.length);
}

/** Puts each task above its files, which must be sorted. */
export function insertTasks(items: readonly AttachmentItem[], tasks: ReadonlyMap<string, Task>): AttachmentItem[] {
  let lastId: string | undefined;
  return items.flatMap((item) => {
    const task = item.type === ObjectType.ATTACHMENT && item.parentId !== lastId && tasks.get(item.parentId ?? '');
    if (!task) return item;
    lastId = task.id;
    return [task, item];
  });
}
