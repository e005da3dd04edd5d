import { expect, onTestFinished, test, vi } from 'vitest';
import { confirmAction } from '~/kernel/ports/confirmAction';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { EntityMapper } from '~/data/core/entity/EntityMapper';
import { Acl } from '~/access/Acl';
import { Plan } from '~/entities/plan/Plan';
import { PlanStatus } from '~/entities/plan/PlanStatus';
import { Sheet } from '~/entities/sheet/Sheet';
import { ObjectType } from '~/vocabulary/ObjectType';
import type { IssueDialogViewModel } from './IssueDialogViewModel';
import { IssuePlanActions } from './IssuePlanActions';
import { PlanVisits } from './PlanVisits';

const PLANS: Readonly<Record<string, readonly string[]>> = {
  old: ['Floor 1', 'Floor 2', 'Floor 2'],
  new: ['Doors', 'Floor 1', 'Floor 2'],
  roof: ['Roof'],
  scan: ['Page', 'Page', 'Page'],
  'new scan': ['Page', 'Page', 'Page'],
};
const sheets = Object.entries(PLANS).flatMap(([plan, names]) =>
  names.map((name, index) =>
    EntityMapper.toDomainEntity(Sheet, {
      id: `${plan}-${index}`,
      name,
      position: index + 1,
      ancestry: `/${plan}:PLAN`,
    }),
  ),
);

test.each([
  ['old', 'old-2', '/editor/pl=old/st=old-2/bind-task=crack'],
  ['new', 'old-2', '/editor/pl=new/st=new-2/bind-task=crack'],
  ['new scan', 'scan-1', '/editor/pl=new scan/bind-task=crack'],
  ['roof', 'old-2', '/editor/pl=roof/bind-task=crack'],
  ['old', 'a sheet that is gone', '/editor/pl=old/bind-task=crack'],
  ['old', undefined, '/editor/pl=old/bind-task=crack'],
])('on the plan "%s", a pin that was taken off the sheet "%s" is placed at %s', async (id, formerSheetId, address) => {
  onTestFinished(() => void vi.restoreAllMocks());
  const plan = EntityMapper.toDomainEntity(Plan, {
    id,
    type: ObjectType.PLAN,
    ancestry: '/',
    status: PlanStatus.NORMAL,
  });
  const query = {
    [ObjectType.PLAN]: { getById: async () => plan },
    [ObjectType.SHEET]: {
      getById: async (wanted?: string) => sheets.find((sheet) => sheet.id === wanted),
      getByParentPath: async (path: string) => sheets.filter(({ ancestry }) => ancestry === path),
    },
  };
  vi.spyOn(DomainContextProvider, 'queryByType').mockImplementation((type) => query[type as 'plan'] as never);
  vi.spyOn(Acl, 'hasAccessByEntity').mockReturnValue(true);
  const open = vi.spyOn(PlanVisits, 'open').mockReturnValue();
  const dialog = { task: { id: 'crack' }, opening: { formerSheetId } } as IssueDialogViewModel;
  await IssuePlanActions.onApplyPlan(dialog, [id]);
  expect(open).toHaveBeenCalledExactlyOnceWith(dialog, address);
});

test.each([
  ['is taken off its plan once the user confirms it', true],
  ['stays when the button beside the plan was pressed by mistake', false],
])('an issue %s', async (_, isConfirmed) => {
  onTestFinished(() => void vi.restoreAllMocks());
  confirmAction.fill(async () => isConfirmed);
  const task = { id: 'crack', parentId: 'old-2', projectId: 'house' };
  const project = { id: 'house' };
  const removeTaskFromSheet = vi.fn();
  vi.spyOn(DomainContextProvider, 'queryByType').mockReturnValue({ getById: async () => project } as never);
  vi.spyOn(DomainContextProvider, 'controllerByType').mockReturnValue({ removeTaskFromSheet } as never);
  await IssuePlanActions.onRemovePlan({ task, opening: {} } as IssueDialogViewModel);
  expect(removeTaskFromSheet.mock.calls).toEqual(isConfirmed ? [[task, project]] : []);
});
