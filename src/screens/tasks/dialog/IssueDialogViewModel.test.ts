import { expect, onTestFinished, test, vi } from 'vitest';
import { Broadcast } from '~/kernel/base/Broadcast';
import { NoRoomException } from '~/kernel/base/NoRoomException';
import { MongoId } from '~/kernel/ids/MongoId';
import { notify, UNTIL_CLOSED } from '~/kernel/ports/notify';
import { startDataSide } from '~/kernel/ports/startDataSide';
import { CurrentUser } from '~/server/session/CurrentUser';
import { OnlineCheck } from '~/server/session/OnlineCheck';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { EntityMapper } from '~/data/core/entity/EntityMapper';
import { Task } from '~/entities/task/Task';
import { Notify } from '~/components/notices/Notify';
import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';
import { OnlineCheckEvents } from '~/vocabulary/events/OnlineCheckEvents';
import { ProjectTaskEvents } from '~/vocabulary/events/entities/ProjectTaskEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import { TaskState } from '~/vocabulary/TaskState';
import { IssueDialogViewModel } from './IssueDialogViewModel';

const LOST = { code: 1000, message: 'Network Error' };

function stubTask(updateTask: (...change: never[]) => Promise<unknown>): Task {
  onTestFinished(() => void vi.restoreAllMocks());
  // A dialog outlives its test, and would send its texts in the next.
  vi.spyOn(CurrentUser, 'getUserId').mockReturnValue(MongoId.create());
  onTestFinished(startDataSide.fill(async () => {}));
  const task = EntityMapper.toDomainEntity(Task, { id: 'crack', title: 'old' });
  const latest = EntityMapper.toDomainEntity(Task, { id: 'crack', title: 'old', location: 'theirs' });
  const none = async () => [];
  const reads = {
    getById: async () => task,
    readAgain: async () => latest,
    getAll: none,
    getByIds: none,
    getByParentPath: none,
    getWhere: none,
  };
  vi.spyOn(DomainContextProvider, 'queryByType').mockReturnValue({ ...reads, isExist: async () => false } as never);
  vi.spyOn(DomainContextProvider, 'controllerByType').mockReturnValue({ updateTask } as never);
  return task;
}

/** The connection is lost, and is back. */
function reconnect(): void {
  for (const isBack of [false, true]) {
    vi.spyOn(OnlineCheck, 'isAnswering').mockReturnValue(isBack);
    Broadcast.trig(OnlineCheckEvents.checked);
  }
}

// First, since the dialogs of other tests leave texts on their way.
test('the browser asks before it closes while a text is on its way', async () => {
  let answer = () => {};
  const task = stubTask(() => new Promise<void>((resolve) => (answer = resolve)));
  const dialog = new IssueDialogViewModel();
  dialog.showDialog();
  await dialog.initData(task.id);
  const mayLeave = () => dispatchEvent(new Event('beforeunload', { cancelable: true }));
  expect(mayLeave()).toBe(true);
  const saving = dialog.updateTask({ title: 'mine' });
  expect(mayLeave()).toBe(false);
  answer();
  await saving;
  expect(mayLeave()).toBe(true);
});

test('whoever waits for the dialog gets the task as the user has left it, also before the server has answered', async () => {
  const task = stubTask(() => new Promise(() => {}));
  const dialog = new IssueDialogViewModel();
  const onClose = vi.fn();
  dialog.showDialog();
  await dialog.initData(task.id, { onClose });
  void dialog.updateTask({ title: 'new' });
  dialog.close();
  expect(onClose.mock.calls).toEqual([[expect.objectContaining({ id: task.id, title: 'new' })]]);
});

test.each([
  [true, 'issueDialog.event.remove'],
  [false, 'system.checkServConn'],
])('a task that is not found counts as removed only if the server answers: %s', async (isAnswering, notice) => {
  stubTask(async () => {});
  vi.spyOn(OnlineCheck, 'isAnswering').mockReturnValue(isAnswering);
  vi.spyOn(DomainContextProvider, 'queryByType').mockReturnValue({ getById: async () => undefined } as never);
  const notices: string[] = [];
  onTestFinished(notify.fill((_, key) => void notices.push(key)));
  const dialog = new IssueDialogViewModel();
  dialog.showDialog();
  await dialog.initData('new');
  expect([notices, dialog.isOpen]).toEqual([[notice], false]);
});

test('a task that was created without a connection shows its number once the server has given one', async () => {
  const task = stubTask(async () => {});
  const dialog = new IssueDialogViewModel();
  dialog.showDialog();
  await dialog.initData(task.id);
  task.code = '28';
  Broadcast.trig(ProjectTaskEvents.onCreated, { id: task.id });
  await expect.poll(() => dialog.taskFields.code).toBe('28');
});

test('a status that is lost over a silent connection is told of until the notice is closed, but not to the next user', async () => {
  const task = stubTask(() => Promise.reject(LOST));
  const notices: unknown[] = [];
  onTestFinished(notify.fill((_, text, options) => void notices.push([text, options?.persist])));
  const dialog = new IssueDialogViewModel();
  dialog.showDialog();
  await dialog.initData(task.id);
  await dialog.updateTaskState(TaskState.COMPLETED);
  await dialog.updateTask({ title: 'mine' });
  const saving = dialog.updateTaskState(TaskState.COMPLETED);
  vi.spyOn(CurrentUser, 'getUserId').mockReturnValue('ben');
  await saving;
  expect(notices).toEqual([
    ['commandQueue.refusedItem', true],
    ['system.checkServConn', undefined],
    ['system.checkServConn', undefined],
  ]);
});

test('the notice of a lost status goes when the status is set again, and at the logout', async () => {
  const updateTask = vi.fn(async () => {});
  const task = stubTask(updateTask);
  const shown = new Set<unknown>();
  onTestFinished(notify.fill((_, _text, options) => void shown.add(options?.about)));
  vi.spyOn(Notify, 'close').mockImplementation((about) => void shown.delete(about));
  const dialog = new IssueDialogViewModel();
  const setAgain = () => dialog.updateTaskState(TaskState.COMPLETED);
  for (const end of [setAgain, () => Broadcast.trig(CalverinEvents.onLogout)]) {
    dialog.showDialog();
    await dialog.initData(task.id);
    updateTask.mockRejectedValueOnce(LOST);
    await dialog.updateTaskState(TaskState.COMPLETED);
    expect(shown.size).toBe(1);
    await end();
    expect(shown.size).toBe(0);
  }
});

test.each([
  ['was cut off by the end of the session is sent again for the same user', undefined, ['ann'], ['hers', 'hers']],
  ['had found no connection before the session ended is sent for the same user', LOST, ['ann'], ['hers', 'hers']],
  [
    'has failed waits for its user while another one writes in its field',
    LOST,
    ['ben', 'ann'],
    ['hers', 'his', 'hers'],
  ],
])('a text whose save %s', async (_, failure, nextIds, sent) => {
  const updateTask = vi.fn((_id: string, _changes: object) => Promise.reject(failure));
  const task = stubTask(updateTask);
  const userId = vi.spyOn(CurrentUser, 'getUserId').mockReturnValue('ann');

  const dialog = new IssueDialogViewModel();
  dialog.showDialog();
  await dialog.initData(task.id);
  let saving = dialog.updateTask({ title: 'hers' });
  for (const id of nextIds) {
    if (failure) await saving;
    userId.mockReturnValue(null);
    Broadcast.trig(CalverinEvents.onLogout);
    await saving;
    userId.mockReturnValue(id);
    dialog.showDialog();
    await dialog.initData(task.id);
    if (id === 'ben') saving = dialog.updateTask({ title: 'his' });
  }
  await expect
    .poll(() => updateTask.mock.calls.map(([, changes]) => changes))
    .toEqual(sent.map((title) => ({ title })));
});

test('texts typed without a connection, or on a full phone, stay in their fields; the last of each is sent later, unless a colleague has changed it', async () => {
  const isAnswering = vi.spyOn(OnlineCheck, 'isAnswering').mockReturnValue(false);
  const updateTask = vi.fn(async (_id: string, changes: object) => {
    if (OnlineCheck.isAnswering()) return;
    if ('proposal' in changes) throw new NoRoomException('full');
    // A load balancer may still answer for the server.
    throw 'description' in changes ? { status: 404, data: 'page not found' } : LOST;
  });
  const warnings: unknown[] = [];
  onTestFinished(
    notify.fill((variant, text, options) => {
      if (variant === 'warning') warnings.push(text, options);
    }),
  );
  const task = stubTask(updateTask);
  const dialog = new IssueDialogViewModel();
  dialog.showDialog();
  await dialog.initData(task.id);
  await dialog.updateTask({ title: 'first' });
  await Promise.all(['second', 'third'].map((title) => dialog.updateTask({ title })));
  for (const text of [{ description: 'long' }, { proposal: 'new' }, { location: 'mine' }])
    await dialog.updateTask(text);
  await dialog.updateTask({ important: true });
  expect(dialog.taskFields).toMatchObject({
    ...{ title: 'third', description: 'long', proposal: 'new', location: 'mine' },
    important: false,
  });

  updateTask.mockClear();
  isAnswering.mockReturnValue(true);
  for (let checks = 0; checks < 2; checks++) Broadcast.trig(OnlineCheckEvents.checked);
  await expect.poll(() => dialog.taskFields.location).toBe('theirs');
  expect(updateTask.mock.calls).toEqual([
    [task.id, { title: 'third' }],
    [task.id, { description: 'long' }],
    [task.id, { proposal: 'new' }],
  ]);
  expect(warnings).toEqual([expect.stringContaining('mine'), UNTIL_CLOSED]);
});

test('the last text that was typed without a connection is sent, although the server has an earlier one whose answer was lost', async () => {
  const isAnswering = vi.spyOn(OnlineCheck, 'isAnswering').mockReturnValue(false);
  const updateTask = vi.fn((_id: string, _changes: object) => Promise.reject(LOST));
  const task = stubTask(updateTask);
  const dialog = new IssueDialogViewModel();
  dialog.showDialog();
  await dialog.initData(task.id);
  for (const location of ['theirs', 'second', 'third']) await dialog.updateTask({ location });
  updateTask.mockClear();
  isAnswering.mockReturnValue(true);
  Broadcast.trig(OnlineCheckEvents.checked);
  await expect.poll(() => updateTask.mock.calls).toEqual([[task.id, { location: 'third' }]]);
});

test.each(['close', 'hide'] as const)(
  'a text typed without a connection is sent when that is back, although the user has left its task: %s',
  async (leave) => {
    // The connection is lost once more, before the text has arrived.
    const updateTask = vi
      .fn(async () => {})
      .mockRejectedValueOnce(LOST)
      .mockRejectedValueOnce(LOST);
    const task = stubTask(updateTask);
    const dialog = new IssueDialogViewModel();
    dialog.showDialog();
    await dialog.initData(task.id);
    const saving = dialog.updateTask({ title: 'mine' });
    dialog[leave]();
    await saving;

    const resend = () => {
      reconnect();
      return updateTask.mock.calls;
    };
    await expect.poll(resend).toEqual(Array(3).fill([task.id, { title: 'mine' }]));
  },
);

test.each([
  ['in an open task', []],
  ['after the user has left the task', [LOST]],
])('a text that the server refuses is given back in a notice that stays: %s', async (_, losses) => {
  const updateTask = vi.fn().mockRejectedValue({ status: 403, message: 'No right' });
  for (const loss of losses) updateTask.mockRejectedValueOnce(loss);
  const lasting: string[] = [];
  onTestFinished(
    notify.fill((_variant, text, options) => {
      if (options === UNTIL_CLOSED) lasting.push(text);
    }),
  );
  const task = stubTask(updateTask);
  const dialog = new IssueDialogViewModel();
  dialog.showDialog();
  await dialog.initData(task.id);
  const saving = dialog.updateTask({ description: 'dictated' });
  if (losses.length) dialog.close();
  await saving;
  await expect.poll(() => lasting).toEqual(['commandQueue.refusedItem<br>dictated']);
  reconnect();
  await new Promise((resolve) => setTimeout(resolve));
  expect(updateTask).toHaveBeenCalledTimes(losses.length + 1);
});

test('a text that waits for the connection stands in its field also when the task is opened again', async () => {
  const task = stubTask(() => Promise.reject(LOST));
  vi.spyOn(DomainContextProvider.queryByType(ObjectType.TASK), 'readAgain').mockRejectedValue(LOST);
  const dialog = new IssueDialogViewModel();
  for (const typed of ['mine', undefined]) {
    dialog.showDialog();
    await dialog.initData(task.id);
    if (typed) await dialog.updateTask({ title: typed });
  }
  expect(dialog.taskFields.title).toBe('mine');
});

test('a text that fails late does not replace the one that the user has typed since', async () => {
  let lose = () => {};
  const updateTask = vi
    .fn(async () => {})
    .mockImplementationOnce(() => new Promise((_, reject) => (lose = () => reject(LOST))));
  const task = stubTask(updateTask);
  const dialog = new IssueDialogViewModel();
  const savings = [];
  for (const title of ['first', 'second']) {
    dialog.showDialog();
    await dialog.initData(task.id);
    savings.push(dialog.updateTask({ title }));
  }
  lose();
  await Promise.all(savings);
  await new Promise((resolve) => setTimeout(resolve));
  expect(updateTask.mock.calls).toEqual([
    [task.id, { title: 'first' }],
    [task.id, { title: 'second' }],
  ]);
});
