import { expect, onTestFinished, test, vi } from 'vitest';
import { startDataSide } from '~/kernel/ports/startDataSide';
import { EntityMapper } from '~/data/core/entity/EntityMapper';
import { Project } from '~/entities/project/Project';
import { ProjectCounts } from './ProjectCounts';
import { ProjectListViewModel } from './ProjectListViewModel';
import { WorkActions } from './WorkActions';
import { WorksReader } from './WorksReader';
import { WorksRights } from './WorksRights';

test('works that were copied after a double press on the button are no longer ticked', async () => {
  onTestFinished(startDataSide.fill(() => Promise.resolve()));
  const works = ['roof', 'wall'].map((id) => EntityMapper.toDomainEntity(Project, { id }));
  vi.spyOn(WorksReader.prototype, 'read').mockResolvedValue(works);
  vi.spyOn(WorksRights.prototype, 'canSelect').mockReturnValue(true);
  vi.spyOn(ProjectCounts, 'update').mockResolvedValue();
  // At the second press, the question is open already.
  vi.spyOn(WorkActions, 'duplicate').mockResolvedValue(false).mockResolvedValueOnce(true);
  const list = new ProjectListViewModel({ onCloseDialog() {} } as never);
  list.onShow();
  onTestFinished(() => list.onHide());
  await vi.waitUntil(() => !list.isLoading);
  list.onSelectCheckBox('roof', true);
  expect(list.selectedItemsCount).toBe(1);
  await Promise.all([list.onAction('duplicate', null), list.onAction('duplicate', null)]);
  expect(list.selectedItemsCount).toBe(0);
});
