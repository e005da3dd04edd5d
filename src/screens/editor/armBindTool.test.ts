/*
 * Checks what armBindTool does when its slow steps end after the user has moved on, and which
 * question bindTaskToSheet asks first. openEditor() holds back the task lookup and the storing, so
 * a test can change the address in between. The tool and the engine write to one log, which shows
 * the calls in their order.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { confirmAction } from '~/kernel/ports/confirmAction';
import { PathUtils } from '~/kernel/values/objects/PathUtils';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import type { Engine } from '~/drawing-core/engine/Engine';
import type { Sheet } from '~/entities/sheet/Sheet';
import type { BindTaskToolClass } from '~/viewer/tasks/BindTaskToolClass';
import { ObjectType } from '~/vocabulary/ObjectType';
import { settle } from '~/page-framework/dom/testMarkup.testing';
import { armBindTool } from './armBindTool';
import { bindTaskToSheet } from './bindTaskToSheet';
import { BindTaskMode } from './BindTaskMode';
import { TaskPins } from './pins/TaskPins';

/** An editor that was opened to place the task "a". The server answers when it is told to. */
function openEditor() {
  const log: string[] = [];
  const tool = {
    setTaskId: (id: string) => log.push(`take ${id}`),
    setOnBindEnd: vi.fn<BindTaskToolClass['setOnBindEnd']>(),
    cancelBind: () => log.push('cancel'),
  };
  const engine = { tools: { getTool: () => tool }, api: { selectTool: (name: string) => log.push(name) } };
  // `findTask` gets its real function as soon as the promise below is made, but `store` only when
  // addTaskToSheet() is called. That is why `store` is returned inside a function that looks it up
  // late.
  let [findTask, store] = [() => {}, () => {}];
  vi.spyOn(TaskPins, 'prepareBind').mockReturnValue(new Promise((resolve) => (findTask = () => resolve(true))));
  const addTaskToSheet = () => new Promise<void>((resolve) => (store = resolve));
  vi.spyOn(DomainContextProvider, 'controllerByType').mockReturnValue({ addTaskToSheet } as never);
  const armed = armBindTool(
    engine as never as Engine,
    'a',
    {} as Sheet,
    () => true,
    () => log.push('bound'),
  );
  // Calls the callback that armBindTool handed over last, and so plays the user's click on the
  // plan. It throws if the tool was not armed.
  const place = () => tool.setOnBindEnd.mock.lastCall![0]!({ x: 1, y: 1 } as never) as unknown as Promise<void>;
  return { log, findTask, store: () => store(), armed, place };
}

const address = { taskId: 'a' as string | undefined };
beforeEach(() => {
  address.taskId = 'a';
  // Reads `address` at each call, so a test can switch the task while a promise is pending.
  vi.spyOn(BindTaskMode, 'getBindTaskId').mockImplementation(() => address.taskId);
  confirmAction.fill(async () => true);
});

// With "a" the whole ending runs. With no task the tool is only cancelled, and the user's own
// choice of tool stays. With "b" the tool already serves the other task, so not even cancel may be
// called.
test.each([
  ['has waited', 'a', ['cancel', 'move', 'bound']],
  ['is back at the plan, to draw', undefined, ['cancel']],
  ['is placing another task there', 'b', []],
])('the late end of a placing, when the user %s', async (_, now, expected) => {
  const { log, findTask, store, armed, place } = openEditor();
  findTask();
  expect(await armed).toBe(true);
  // Emptied while it is compared, so the last check sees only what follows the storing.
  expect(log.splice(0)).toEqual(['take a', 'bind-task']);
  const placed = place();
  // The user confirms the place at once.
  await settle();
  address.taskId = now;
  store();
  await placed;
  expect(log).toEqual(expected);
});

test('a task that is read after the user has left is not offered for placing', async () => {
  const { log, findTask, armed } = openEditor();
  // The user leaves before the lookup answers, so neither the task id nor the tool may be set.
  address.taskId = undefined;
  findTask();
  expect([await armed, log]).toEqual([false, []]);
});

test.each([
  ['project', ObjectType.PROJECT, 'editor.bindConfirm'],
  ['task of a schedule, which the plan replaces,', ObjectType.MSP_TASK, 'editor.bindScheduledConfirm'],
])('the question before a task of a %s is placed', async (_, type, expected) => {
  // The parent "b" is the last step of the ancestry, and its type is what decides the question.
  vi.spyOn(TaskPins, 'getTaskData').mockReturnValue({
    id: 'a',
    type: ObjectType.TASK,
    ancestry: PathUtils.getEntityPath({ id: 'b', type, ancestry: '/c:PROJECT' }),
  });
  const ask = vi.fn(async (_question: string) => false);
  confirmAction.fill(ask);
  await bindTaskToSheet('a', {} as Sheet, { x: 1, y: 1 });
  expect(ask).toHaveBeenCalledWith(expected);
});
