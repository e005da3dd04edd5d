import { expect, test, vi } from 'vitest';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { ApplicationState } from '~/access/ApplicationState';
import { project, setPlaces } from '~/page-framework/project/testPlaces.testing';
import { TaskCreationLauncher } from './TaskCreationLauncher';

test('a task gets into the project that is open, although the former one is still in memory', async () => {
  setPlaces({}, [project('former'), project('opened')]);
  vi.spyOn(ApplicationState, 'currentProject', 'get').mockReturnValue(project('former'));
  vi.spyOn(ApplicationState, 'currentProjectId', 'get').mockReturnValue('opened');
  const createTask = vi.fn(async () => ({}));
  vi.spyOn(DomainContextProvider, 'controllerByType').mockReturnValue({ createTask } as never);
  await TaskCreationLauncher({ initData: { task: {} }, isOpenTask: false });
  expect(createTask).toHaveBeenCalledWith(expect.objectContaining({ ancestry: '/o:ORGANIZATION/opened:PROJECT' }));
});
