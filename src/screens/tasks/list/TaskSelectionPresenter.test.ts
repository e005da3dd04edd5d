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

test.each([
  ['may not read have a heading of their own', false, ['house', 'Another project']],
  ['could not read, since the server was busy, get no wrong heading', true, ['', '']],
])('the tasks of a project that the user %s', async (_, isBusy, headings) => {
  speakInTests('en');
  const { query } = setPlaces({}, [project('house')]);
  const { getByIds } = query;
  const read = vi.fn((ids?: readonly string[]) => (isBusy ? Promise.reject(new Error('busy')) : getByIds(ids)));
  Object.assign(query, { getByIds: read });
  vi.spyOn(console, 'error').mockImplementation(() => {});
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
  await vi.waitUntil(() => read.mock.calls.some(([ids]) => ids?.includes('house')));
  await new Promise((resolve) => setTimeout(resolve));
  expect(section.sectionElements.map(({ sectionTitle }) => sectionTitle)).toEqual(headings);
});
