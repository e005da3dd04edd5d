import { expect, onTestFinished, test, vi } from 'vitest';
import { notify } from '~/kernel/ports/notify';
import { startDataSide } from '~/kernel/ports/startDataSide';
import { EntityMapper } from '~/data/core/entity/EntityMapper';
import { PermissionCollection } from '~/access/PermissionCollection';
import { Task } from '~/entities/task/Task';
import { AppStore } from '~/offline-store/store/AppStore';
import type { Page } from '~/components/lists/pagedList';
import { TaskState } from '~/vocabulary/TaskState';
import type { BaseTaskSelection } from './BaseTaskSelection';
import { TaskActions } from './TaskActions';
import { TaskListViewModel } from './TaskListViewModel';
import { TaskSelectionPresenter } from './TaskSelectionPresenter';

test.each([
  ['62 archived tasks, of which 50 are shown', 62, 62, 50, ['othersStayArchived']],
  ['all archived tasks', 40, 40, 40, []],
  ['the only archived one among many', 62, 1, 1, []],
])('who selects and restores %s', async (_, count, archived, restored, expected) => {
  onTestFinished(startDataSide.fill(() => Promise.resolve()));
  vi.spyOn(PermissionCollection, 'waitLoadPermissions').mockImplementation((done) => done?.(false));
  vi.spyOn(AppStore, 'isRestoreMode').mockReturnValue(true);
  const restore = vi.spyOn(TaskActions, 'restore').mockResolvedValue(true);
  const notices: string[] = [];
  onTestFinished(notify.fill((_variant, key) => void notices.push(key)));
  const tasks = Array.from({ length: count }, (_each, index) =>
    EntityMapper.toDomainEntity(Task, { id: `t${index}`, archivedDate: index < archived ? 1 : null }),
  );
  const selection = {
    name: TaskState.OPENED,
    getTasks: async (_path: string, { offset, limit }: Page) => tasks.slice(offset, offset + limit),
  } as unknown as BaseTaskSelection;
  const section = new TaskSelectionPresenter({
    getAncestry: async () => '/o:ORGANIZATION',
    settings: { searchValue: '', filters: [] },
    online: selection,
    offline: selection,
  });
  const list = new TaskListViewModel(new Map([[TaskState.OPENED, section]]), { onSelectItem() {} });
  list.onShow([TaskState.OPENED]);
  onTestFinished(() => list.onHide());
  await vi.waitUntil(() => !section.isLoading);
  list.onSelectAll(true);
  await list.onAction('restore');
  expect([restore.mock.lastCall![0].length, notices]).toEqual([restored, expected]);
});
