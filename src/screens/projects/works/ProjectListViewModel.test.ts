import { expect, onTestFinished, test, vi } from 'vitest';
import { startDataSide } from '~/kernel/ports/startDataSide';
import { speakInTests } from '~/i18n/speakInTests.testing';
import { EntityMapper } from '~/data/core/entity/EntityMapper';
import { Project } from '~/entities/project/Project';
import { ProjectCounts } from './ProjectCounts';
import { ProjectListViewModel } from './ProjectListViewModel';
import { WorkActions } from './WorkActions';
import { WorksReader } from './WorksReader';
import { WorksRights } from './WorksRights';

async function show(works: readonly object[]): Promise<ProjectListViewModel> {
  onTestFinished(startDataSide.fill(() => Promise.resolve()));
  const items = works.map((fields) => EntityMapper.toDomainEntity(Project, fields as Project));
  vi.spyOn(WorksReader.prototype, 'read').mockResolvedValue(items);
  vi.spyOn(WorksRights.prototype, 'canSelect').mockReturnValue(true);
  vi.spyOn(ProjectCounts, 'update').mockResolvedValue();
  const list = new ProjectListViewModel({ onCloseDialog() {} } as never);
  list.onShow();
  onTestFinished(() => list.onHide());
  await vi.waitUntil(() => !list.isLoading);
  return list;
}

test('the question about a work of two schedules tells which one it is, as its row does', async () => {
  speakInTests('en');
  const dated = (id: string, day: number) => ({ id, name: 'Walls', createdDate: new Date(2026, 2, day, 9).getTime() });
  const list = await show([dated('former', 1), dated('new', 12), { id: 'roof', name: 'Roof' }]);
  const archive = vi.spyOn(WorkActions, 'archive').mockResolvedValue(false);
  await list.onAction('archive', null, 'former');
  expect(list.projects.map(({ name }) => name)).toEqual([
    'Walls, added 01.03.2026 9:00',
    'Walls, added 12.03.2026 9:00',
    'Roof',
  ]);
  expect(archive.mock.lastCall![1]).toEqual([{ name: 'Walls, added 01.03.2026 9:00' }]);
});

test('works that were copied after a double press on the button are no longer ticked', async () => {
  const list = await show([{ id: 'roof' }, { id: 'wall' }]);
  // At the second press, the question is open already.
  vi.spyOn(WorkActions, 'duplicate').mockResolvedValue(false).mockResolvedValueOnce(true);
  list.onSelectCheckBox('roof', true);
  expect(list.selectedItemsCount).toBe(1);
  await Promise.all([list.onAction('duplicate', null), list.onAction('duplicate', null)]);
  expect(list.selectedItemsCount).toBe(0);
});
