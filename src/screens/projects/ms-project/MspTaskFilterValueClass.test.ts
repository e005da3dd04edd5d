import { expect, onTestFinished, test, vi } from 'vitest';
import { MspTasksCollection } from '~/offline-store/ms-project/MspTasksCollection';
import { ScheduleRights } from '~/offline-store/ms-project/ScheduleRights';
import type { TreeItem } from '~/offline-store/project-tree/createByType';
import { ProjectsCollection } from '~/offline-store/project-tree/ProjectsCollection';
import { showMarkup, textsOf } from '~/page-framework/dom/testMarkup.testing';
import { MspTaskFilterValueClass } from './MspTaskFilterValueClass';

test('works of the same name are listed with their buildings', async () => {
  onTestFinished(() => void vi.restoreAllMocks());
  const paths = ['House 1 / Section A', 'House 2 / Section A', 'House 2 / Roof & attic'];
  const toPlace = (name: string) => ({ id: name, name }) as TreeItem;
  vi.spyOn(ProjectsCollection, 'getItemById').mockImplementation((id) => toPlace(id!.split(' / ').at(-1)!));
  vi.spyOn(ProjectsCollection, 'walkToRoot').mockImplementation((id, visit) => {
    for (const name of id!.split(' / ').reverse()) visit(toPlace(name));
    return true;
  });
  vi.spyOn(ScheduleRights.prototype, 'findProjectId').mockImplementation(({ parentId }) => parentId!);
  MspTasksCollection.setNewList(paths.map((parentId) => ({ id: `task of ${parentId}`, parentId })));
  const pane = showMarkup().append(new MspTaskFilterValueClass().getElement());
  await expect
    .poll(() => textsOf(pane, '.def-title'))
    .toEqual(['House 1 / Section A', 'House 2 / Section A', 'Roof & attic']);
});
