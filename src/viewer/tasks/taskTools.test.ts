import { expect, test, vi } from 'vitest';
import type { Engine } from '~/drawing-core/engine/Engine';
import { HostEvents } from '~/drawing-core/engine/HostEvents';
import { startTestEngine } from '~/drawing-core/testEngine.testing';
import { testHand } from '~/drawing-core/testHand.testing';
import { PlanHostEvents } from '../PlanHostEvents';
import { planProfile } from '../planProfile';
import type { BimObjectTaskToolClass } from './BimObjectTaskToolClass';
import type { BindTaskToolClass } from './BindTaskToolClass';
import type { CloneTaskToolClass } from './CloneTaskToolClass';
import type { SimpleTaskChunkClass } from './SimpleTaskChunkClass';
import type { TaskRecord } from './TaskFigureData';
import type { TaskStartProps } from './TaskStartProps';

const stored: TaskRecord = {
  id: 'old',
  code: '7',
  title: 'Crack',
  state: 'completed',
  assignUsers: ['me'],
  planId: 'p',
  objectId: 'door',
};

/** A sheet that was zoomed and panned, and a host that answers with `answer`. */
function open(answer: [isAccepted: boolean, values?: object] = [true, { title: 'New' }]) {
  const engine = startTestEngine({ profile: planProfile, tools: { defaultTool: 'move' } });
  const asked: TaskStartProps[] = [];
  const warned: string[] = [];
  const tasks = new Map([[stored.id, stored]]);
  engine.operations.register({
    getTaskData: (id: string) => tasks.get(id) ?? null,
    showCloneWarning: () => void warned.push('clone'),
    showBindError: () => void warned.push('bind'),
  });
  engine.api.on(PlanHostEvents.taskPrompt, (request) => {
    engine.api.trig(request.catchEv);
    asked.push(request.data);
    request.apply(...answer);
  });
  engine.canvas.setView(2.5, 40, -30);
  const pins = () => engine.elements.getElements() as readonly SimpleTaskChunkClass[];
  return { engine, asked, warned, tasks, pins, hand: testHand(engine) };
}

const toolOf = <Tool>(engine: Engine, name: string) => engine.tools.getTool(name) as unknown as Tool;

test('a new task is pinned where the finger left the sheet, and the next tap places no other', async () => {
  const { engine, asked, pins, hand } = open();
  engine.api.selectTool('simple-task');
  hand.drag([100, 80], [150, 120]);
  await vi.waitFor(() => expect(pins()).toHaveLength(1));
  const [pin] = pins();
  expect(pin!.getCenterPoint()).toMatchObject({ x: 40 + 150 / 2.5, y: -30 + 120 / 2.5, scale: 2.5 });
  expect(pin!.data()).toMatchObject({
    id: asked[0]!.id,
    type: 'task',
    isOwn: true,
    task: { title: 'New', state: 'opened' },
  });
  expect(engine.tools.getCurrentTool()?.name()).toBe('move');
});

test.each<[string, Parameters<typeof open>[0], number]>([
  ['an empty title is a title', [true, { title: '' }], 1],
  ['without a title there is no pin', [true, {}], 0],
  ['after a refusal there is no pin, and the view follows its size again', [false], 0],
])('%s', async (_, answer, count) => {
  const { engine, asked, pins, hand } = open(answer);
  engine.api.selectTool('simple-task');
  hand.drag([100, 80]);
  await vi.waitFor(() => expect(asked).toHaveLength(1));
  expect(pins()).toHaveLength(count);
  expect(engine.offset.resize).toBe(true);
});

test('a clone copies the task but not its identity, and is shown as opened', async () => {
  const { engine, asked, warned, tasks, pins, hand } = open([true]);
  const refused = vi.fn(() => {});
  engine.api.on(HostEvents.toolNotSelected, refused);
  engine.api.selectTool('clone-task');
  expect(refused).toHaveBeenCalledWith('clone-task', null, null);

  toolOf<CloneTaskToolClass>(engine, 'clone-task').setTaskId('old');
  engine.api.selectTool('clone-task');
  hand.drag([100, 80]);
  await vi.waitFor(() => expect(pins()).toHaveLength(1));
  const { id, ...copied } = asked[0]!;
  expect(id).not.toBe('old');
  const { title, state, objectId } = stored;
  expect(copied).toMatchObject({ title, state, objectId, clonedFromId: 'old', isClone: true });
  expect(copied).not.toHaveProperty('code');
  expect(copied).not.toHaveProperty('planId');
  expect(pins()[0]!.propTaskState()).toBe('opened');

  engine.api.selectTool('tasks');
  expect(engine.tools.getCurrentTool()?.name()).toBe('simple-task');
  tasks.clear();
  engine.api.selectTool('clone-task');
  hand.drag([100, 80]);
  expect([warned, pins().length]).toEqual([['clone'], 1]);
});

test('a task that is to be placed leaves a preview, and each new place replaces it', async () => {
  const { engine, warned, tasks, pins, hand } = open([true]);
  const tool = toolOf<BindTaskToolClass>(engine, 'bind-task');
  const placed: number[] = [];
  tool.setTaskId('old');
  tool.setOnBindEnd(({ x }) => void placed.push(x));
  engine.api.selectTool('bind-task');
  for (const x of [100, 200]) {
    hand.drag([x, 80]);
    await vi.waitFor(() => expect(placed.at(-1)).toBe(40 + x / 2.5));
  }
  expect(pins().map((pin) => [pin.getId(), pin.propTaskState()])).toEqual([['BindingTaskId', 'completed']]);
  tool.cancelBind();
  expect(pins()).toHaveLength(0);

  tasks.clear();
  hand.drag([100, 80]);
  expect(warned).toEqual(['bind']);
});

test('a task on a BIM object names the object, and the next one of the same button does not', async () => {
  const { engine, asked, pins, hand } = open();
  toolOf<BimObjectTaskToolClass>(engine, 'bim-object').setBimObjectId('door');
  for (const [index, tool] of ['bim-object', 'tasks'].entries()) {
    engine.api.selectTool(tool);
    hand.drag([100 + index * 100, 80]);
    await vi.waitFor(() => expect(pins()).toHaveLength(index + 1));
  }
  expect(asked.map(({ objectId, title }) => [objectId, title])).toEqual([
    ['door', 'New'],
    [undefined, 'New'],
  ]);
});

test('after a task on a BIM object was not made, the next tap is not about that object', async () => {
  const { engine, asked, hand } = open([false]);
  toolOf<BimObjectTaskToolClass>(engine, 'bim-object').setBimObjectId('room');
  engine.api.selectTool('bim-object');
  hand.drag([100, 80]);
  await vi.waitFor(() => expect(asked).toHaveLength(1));
  expect(engine.tools.getCurrentTool()?.name()).toBe('move');
});
