/*
 * Tests the page that lists a project's plans: loading again after a failure, labels for folders
 * of the same name, and leaving while a plan's sheets are still being read. openPage builds the
 * page on small markup and replaces the data queries with an object whose methods a test can
 * override. Since the page works asynchronously, the tests poll the texts of the rows until the
 * expected list appears.
 */
import { afterEach, expect, onTestFinished, test, vi } from 'vitest';
import { notify } from '~/kernel/ports/notify';
import { startDataSide } from '~/kernel/ports/startDataSide';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { PermissionCollection } from '~/access/PermissionCollection';
import { PlanStatus } from '~/entities/plan/PlanStatus';
import { ProjectsCollection } from '~/offline-store/project-tree/ProjectsCollection';
import { settle, showMarkup, textsOf } from '~/page-framework/dom/testMarkup.testing';
import { EditorHelper } from '../EditorHelper';
import { ProjectPlansPageClass } from './ProjectPlansPageClass';

afterEach(() => void vi.restoreAllMocks());

const project = { id: 'site', type: 'project', escapedName: 'Site', ancestry: '/' };
/**
 * Its parentId is the id of the project above, which is why the list shows "Site" followed by
 * "Floor".
 */
const plan = {
  id: 'floor',
  type: 'plan',
  name: 'Floor',
  escapedName: 'Floor',
  status: PlanStatus.NORMAL,
  parentId: 'site',
  ancestry: '/',
};

/** Opens the page over a server whose reads can be replaced. */
function openPage() {
  // Each fill returns a function that undoes it, and the test runner calls that at the end of the
  // test.
  onTestFinished(startDataSide.fill(async () => {}));
  onTestFinished(notify.fill(() => {}));
  vi.spyOn(PermissionCollection, 'waitLoadPermissions').mockImplementation((done) => done?.(false));
  vi.spyOn(EditorHelper, 'getProjectData').mockReturnValue({ projectId: 'site' });
  const query = {
    getById: async (id: string) => [project, plan].find((each) => each.id === id),
    getByParentPath: async (): Promise<unknown[]> => [plan],
    getWhere: async (): Promise<unknown[]> => [],
  };
  // The query object is copied anew on each call, so a method that a test replaces later is used
  // from the next query on. Types other than plans get no children.
  vi.spyOn(DomainContextProvider, 'queryByType').mockImplementation(
    (type) => ({ ...query, getByParentPath: async () => (type === 'plan' ? query.getByParentPath() : []) }) as never,
  );
  // The list repeats the page's items, and the names go in as HTML, hence escapedName in the data
  // above.
  const content = showMarkup(`<div class="items-list"><button class="btn-link do-load-again"></button>
    <div class="list" kv-watch="repeat(items)"><b class="def-item list-item" kv-watch="data-attr(id, id); html(escapedName)"></b></div></div>`);
  const page = new ProjectPlansPageClass();
  page.prepareDomContent(content);
  const rows = () => textsOf(content, '.def-item');
  return { page, content, query, rows };
}

test('plans that could not be read can be loaded again, and the rows of the former folder do not pass for them', async () => {
  const { page, content, query, rows } = openPage();
  page.onShow();
  await expect.poll(rows).toEqual(['Site', 'Floor']);
  const read = vi.spyOn(query, 'getByParentPath').mockRejectedValue(new Error('no answer'));
  page.onRouteChanged();
  // The rows must be gone as well as the failure marked, or the user could take the old folder's
  // plans for the new one's.
  await expect.poll(() => [rows(), content.hasClass('has-load-failed')]).toEqual([[], true]);
  // Brings back the working read before the button is pressed, so the second attempt succeeds.
  read.mockRestore();
  content.find('.do-load-again')[0]!.click();
  await expect.poll(() => [rows(), content.hasClass('has-load-failed')]).toEqual([['Site', 'Floor'], false]);
});

test('sections of the same name are told apart by their buildings', async () => {
  const { page, query, rows } = openPage();
  // Gives two sections, both called "Section A", each followed by a plan that has it as parent. No
  // plan lies directly in the project, and no "Site" row is expected.
  const below = ['house 1', 'house 2'].flatMap((id) => [
    { ...project, id, escapedName: 'Section A' },
    { ...plan, id: `floor of ${id}`, parentId: id },
  ]);
  vi.spyOn(query, 'getByParentPath').mockResolvedValue(below);
  // Visits the section first and then the building above it, while the label puts the building in
  // front: "house 1 / Section A".
  vi.spyOn(ProjectsCollection, 'walkToRoot').mockImplementation((id, visit) => {
    for (const name of ['Section A', id]) visit({ id: name, name } as never);
  });
  page.onShow();
  await expect.poll(rows).toEqual(['house 1 / Section A', 'Floor', 'house 2 / Section A', 'Floor']);
});

// The second value is the method of the page that each way of leaving calls.
test.each([
  ['to the editor', 'onHide'],
  ['to the folder above', 'onRouteChanged'],
] as const)('after the way back %s, sheets that come late open no page, and nothing covers it', async (_, leave) => {
  const { page, content, query, rows } = openPage();
  // The cover is counted as one more child of the body, so the number is compared with the one
  // before the tap.
  const covers = () => document.body.children.length;
  const opened = vi.spyOn(EditorHelper, 'navigate').mockReturnValue();
  page.onShow();
  await expect.poll(rows).toEqual(['Site', 'Floor']);
  const before = covers();
  let answer!: (sheets: object[]) => void;
  // Keeps the read of the sheets unanswered until the page has been left.
  vi.spyOn(query, 'getWhere').mockReturnValue(new Promise((resolve) => (answer = resolve)));
  content.find('.def-item').last().trigger('kvclick');
  await expect.poll(covers).toBe(before + 1);
  page[leave]();
  // Checked before the answer is given: leaving must remove the cover itself and not wait for the
  // read to end.
  expect(covers()).toBe(before);
  answer([{ id: 'sheet' }]);
  // Gives the page time to handle the late answer, otherwise the check below would pass too early.
  await settle();
  expect(opened).not.toHaveBeenCalled();
});
