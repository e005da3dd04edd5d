import { expect, onTestFinished, test, vi } from 'vitest';
import { isCopyCurrent } from '~/kernel/ports/isCopyCurrent';
import { startDataSide } from '~/kernel/ports/startDataSide';
import { Acl } from '~/access/Acl';
import { PermissionCollection } from '~/access/PermissionCollection';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import type { Specification } from '~/data/core/specification/Specification';
import { SpecificationUtils } from '~/data/core/specification/SpecificationUtils';
import { Plan } from '~/entities/plan/Plan';
import { Sheet } from '~/entities/sheet/Sheet';
import { SheetCollection } from '~/offline-store/collections/SheetCollection';
import { ProjectsCollection } from '~/offline-store/project-tree/ProjectsCollection';
import { EditorState } from './EditorState';
import { PlanSheetMeta } from './PlanSheetMeta';
import { Viewer } from './Viewer';

test('the sheets that the older store lacks are read into it, whatever becomes of the others', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  onTestFinished(() => void vi.restoreAllMocks());
  const asked: string[] = [];
  const getById = async (id: string) => {
    asked.push(id);
    if (id === 'refused') throw new Error('no right');
    return id === 'gone' ? undefined : Object.assign(new Sheet(), { id, name: `Sheet ${id}` });
  };
  vi.spyOn(DomainContextProvider, 'queryByType').mockReturnValue({ getById } as never);
  SheetCollection.pushNewItem({ id: 'known', name: 'Kept' });
  const done = vi.fn();
  await PlanSheetMeta.loadSheetsByIds(['known', 'refused', 'gone', 'new'], done);
  expect([asked, done.mock.calls.length]).toEqual([['refused', 'gone', 'new'], 1]);
  expect(['known', 'new'].map((id) => SheetCollection.getItemById(id)?.name)).toEqual(['Kept', 'Sheet new']);
  expect(PlanSheetMeta._getSyncerInfo('plan')).toEqual({ lastId: undefined, lenCmds: 0 });
});

/** Returns the sheet that is opened then. */
function answerWith(queries: Record<'plan' | 'sheet', object>): Promise<Sheet> {
  onTestFinished(() => {
    vi.restoreAllMocks();
    EditorState.clean();
  });
  onTestFinished(startDataSide.fill(async () => {}));
  vi.spyOn(DomainContextProvider, 'queryByType').mockImplementation((type) => queries[type as 'plan'] as never);
  vi.spyOn(PermissionCollection, 'waitLoadPermissions').mockImplementation((go) => go(false));
  vi.spyOn(Acl, 'hasAccessByEntity').mockReturnValue(true);
  for (const method of ['preload', 'stopEngine'] as const) vi.spyOn(Viewer, method).mockReturnValue(undefined as never);
  return new Promise((resolve) => {
    vi.spyOn(Viewer, 'startEngine').mockImplementation((sheet) => resolve(sheet as Sheet));
  });
}

test('what a colleague changes while the sheets are being read stays, in the editor and in the lists', async () => {
  const answerLate = async (scale: number): Promise<Sheet> => {
    await Promise.resolve();
    const answer = Object.assign(new Sheet(), { id: 'read', name: 'Old', options: { scale: 1 } });
    SheetCollection.pushNewItemWithEv({ id: 'read', name: 'New', options: { scale } });
    return answer;
  };
  const queries = {
    plan: { getById: async () => Object.assign(new Plan(), { id: 'plan' }) },
    sheet: { getWhere: async () => [await answerLate(2)], getById: () => answerLate(3) },
  };
  const opened = answerWith(queries);
  PlanSheetMeta.loadPlan('plan', 'read', () => {});
  expect(await opened).toMatchObject({ name: 'New', options: { scale: 3 } });
  expect(EditorState.getCurrentSheets()).toMatchObject([{ name: 'New', options: { scale: 2 } }]);
  expect(SheetCollection.getItemById('read')).toMatchObject({ name: 'New', options: { scale: 3 } });

  // A phone's copy that is being read anew may still have the former name.
  onTestFinished(isCopyCurrent.fill(() => false));
  const copied = ['read', 'unknown'].map((id) => Object.assign(new Sheet(), { id, name: 'Old' }));
  queries.sheet.getWhere = async () => copied;
  PlanSheetMeta.loadPlan('plan', 'read', () => {});
  await vi.waitFor(() => expect(SheetCollection.getItemById('unknown')?.name).toBe('Old'));
  expect(SheetCollection.getItemById('read')?.name).toBe('New');
});

test('after a move of the plan that the phone has not copied yet, what lies on its sheets keeps the new place in the lists, and the plan stays open', async () => {
  const former = Object.assign(new Plan(), { id: 'moved', ancestry: '/a:PROJECT' });
  const sheet = Object.assign(new Sheet(), { id: 'page', name: 'Page', ancestry: '/a:PROJECT/moved:PLAN' });
  const queries = {
    plan: { getById: async () => former },
    sheet: { getWhere: async (_asked?: Specification) => [sheet], getById: async () => sheet },
  };
  ProjectsCollection.pushNewItem({ id: 'moved', type: 'plan', ancestry: '/b:PROJECT' });
  SheetCollection.pushNewItem({ id: 'page', name: 'Page', ancestry: '/b:PROJECT/moved:PLAN' });
  const opened = answerWith(queries);
  PlanSheetMeta.loadPlan('moved', 'page', () => {});
  await opened;
  expect(SheetCollection.getItemById('page')?.ancestry).toBe('/b:PROJECT/moved:PLAN');

  // The copy has moved the plan, and waits for its sheets.
  vi.spyOn(Viewer, 'isComplete').mockReturnValue(true);
  onTestFinished(isCopyCurrent.fill(() => false));
  queries.sheet.getWhere = async () => [];
  expect(await PlanSheetMeta.refreshPlan()).toBe(true);
  expect(EditorState.getCurrentSheets()).toEqual([sheet]);

  // Without a network, the phone waits long for the sheets, and the user opens the plan again.
  former.ancestry = '/b:PROJECT';
  queries.sheet.getWhere = async (asked?: Specification) => SpecificationUtils.getSatisfiedItems(asked!, [sheet]);
  const reopened = vi.fn();
  PlanSheetMeta.loadPlan('moved', undefined, reopened);
  await vi.waitFor(() => expect(reopened).toHaveBeenCalledWith('page'));
});
