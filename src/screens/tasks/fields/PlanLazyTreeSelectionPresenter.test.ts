import { expect, onTestFinished, test, vi } from 'vitest';
import { ApplicationState } from '~/access/ApplicationState';
import { Plan } from '~/entities/plan/Plan';
import { Project } from '~/entities/project/Project';
import { ProjectsCollection } from '~/offline-store/project-tree/ProjectsCollection';
import { PlanLazyTreeSelectionPresenter } from './PlanLazyTreeSelectionPresenter';

const makeProject = (id: string, ancestry = '/') => Object.assign(new Project(), { id, ancestry, name: id });
const site = makeProject('site');
const [first, second] = ['house 1', 'house 2'].map((id) => makeProject(id, '/site:PROJECT'));

test.each([
  ['inside the current project with that', site, second, 'site'],
  ['of another building with its own', first, second, 'house 2'],
  ['that is shown outside all projects with its own', null, second, 'house 2'],
])('the plans for a task %s are offered first', (_, current, own, expected) => {
  onTestFinished(() => void vi.restoreAllMocks());
  vi.spyOn(ApplicationState, 'currentProject', 'get').mockReturnValue(current!);
  vi.spyOn(ProjectsCollection, 'getItemById').mockReturnValue(own as never);
  const plans = new PlanLazyTreeSelectionPresenter({});
  plans.projectId = own!.id;
  plans.onOpen();
  expect(plans.currentFolder?.id).toBe(expected);
  plans.onClose();
});

test('plans of the same name that a search finds are told apart by their buildings', () => {
  onTestFinished(() => void vi.restoreAllMocks());
  vi.spyOn(ProjectsCollection, 'walkToRoot').mockImplementation((id, visit) => void visit({ id, name: id } as never));
  const found = ['house 1', 'house 2'].map((id) =>
    Object.assign(new Plan(), { id: `plan of ${id}`, ancestry: `/${id}:PROJECT`, name: 'First floor' }),
  );
  const plans = new PlanLazyTreeSelectionPresenter({});
  plans.searchViewModel!.onChangeSearchValue('first');
  expect(plans.toViewDto(found).map(({ description }) => description)).toEqual(['house 1', 'house 2']);
});

test('two versions of a drawing that have one name show when each was uploaded', () => {
  const [first, second] = [new Date(2026, 2, 9, 8, 5), new Date(2026, 4, 20, 16, 30)].map(Number);
  const uploads = [
    ['Floor 1', first],
    ['Floor 1', second],
    ['Floor 2', second],
  ] as const;
  const versions = uploads.map(([name, createdDate]) =>
    Object.assign(new Plan(), { id: `${name} ${createdDate}`, ancestry: '/site:PROJECT', name, createdDate }),
  );
  const rows = new PlanLazyTreeSelectionPresenter({}).toViewDto(versions);
  expect(rows.map(({ description }) => description)).toEqual(['09.03.2026 8:05', '20.05.2026 16:30', '']);
});
