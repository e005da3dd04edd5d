import { beforeAll, expect, onTestFinished, test, vi } from 'vitest';
import { Broadcast } from '~/kernel/base/Broadcast';
import { getUnsentCreations } from '~/kernel/ports/getUnsentCreations';
import { notify } from '~/kernel/ports/notify';
import { CommandQueueEvents } from '~/vocabulary/events/CommandQueueEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import { RefusedTaskNotice } from './RefusedTaskNotice';

const LONG = 'No handrail on the stairs between the third and the fourth floor, axis B';

beforeAll(() => RefusedTaskNotice.install());

test.each([
  ['the name that a pin was given later', {}, { title: 'No handrail' }, ['No handrail']],
  ['a name that is too long for the notice of the queue', { title: LONG }, { title: LONG }, [LONG]],
  [
    'all texts',
    { title: 'Crack' },
    { title: 'Crack', description: 'a\nb', location: 'Hall' },
    ['Crack<br/>a<br/>b<br/>Hall'],
  ],
  ['nothing that the queue has told', { title: 'Crack' }, { title: 'Crack' }, []],
])('whoever may not create an issue gets back %s', async (_, made, task, expected) => {
  const told = vi.fn();
  onTestFinished(notify.fill((_variant, text) => told(text)));
  onTestFinished(getUnsentCreations.fill(async () => new Map([['1', { id: '1', ...task }]])));
  Broadcast.trig(CommandQueueEvents.noAccess, '1', ObjectType.TASK, made);
  await new Promise((resolve) => setTimeout(resolve));
  expect(told.mock.calls.map(([text]: string[]) => text!.split('<br>')[1])).toEqual(expected);
});
