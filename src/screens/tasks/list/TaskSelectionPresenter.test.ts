import { expect, onTestFinished, test, vi } from 'vitest';
import { startDataSide } from '~/kernel/ports/startDataSide';
import { speakInTests } from '~/i18n/speakInTests.testing';
import { EntityMapper } from '~/data/core/entity/EntityMapper';
import { PermissionCollection } from '~/access/PermissionCollection';
import { Task } from '~/entities/task/Task';
import { project, setPlaces } from '~/page-framework/project/testPlaces.testing';
import type { BaseTaskSelection } from './BaseTaskSelection';
import { RemarksGroupType } from './RemarksGroupType';
import { TaskSelectionPresenter } from './TaskSelectionPresenter';

test('the tasks of a project that the user may not read have a heading of their own', async () => {
  speakInTests('en');
  setPlaces({}, [project('house')]);
  onTestFinished(startDataSide.fill(() => Promise.resolve()));
  vi.spyOn(PermissionCollection, 'waitLoadPermissions').mockImplementation((done) => done?.(false));
  const tasks = ['house', 'hidden'].map((place) =>
    EntityMapper.toDomainEntity(Task, { id: `in ${place}`, ancestry: `/o:ORGANIZATION/${place}:PROJECT` }),
  );
  const selection = { getTasks: async () => tasks } as unknown as BaseTaskSelection;
  const section = new TaskSelectionPresenter({
    getAncestry: async () => '/o:ORGANIZATION',
    settings: { searchValue: '', filters: [], groupingMode: RemarksGroupType.ON },
    online: selection,
    offline: selection,
  });
  section.openSelection();
  onTestFinished(() => section.closeSelection());
  await expect
    .poll(() => section.sectionElements.map(({ sectionTitle }) => sectionTitle))
    .toEqual(['house', 'Another project']);
});
