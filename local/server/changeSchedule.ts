import type { Context } from 'hono';
import { ObjectType } from '~/vocabulary/ObjectType';
import { entityTypes, mspTaskType } from './entityTypes.ts';
import type { Env } from './Env.ts';
import { Refusal } from './http/Refusal.ts';
import { changesOf, createItem, existingItems, patchItems } from './http/resource.ts';
import { shape } from './state/shape.ts';

const order = shape.record({ command: shape.text, content: shape.record({}) });
const comment = shape.record({ id: shape.text, text: shape.text, parentId: shape.text, parentType: shape.text });
const removal = shape.record({ comments: shape.texts });
const update = shape.record({
  id: shape.text,
  percentComplete: shape.optional(shape.number),
  start: shape.optional(shape.number),
  finish: shape.optional(shape.number),
});

/** Carries out a command of the schedules' own kind. */
export function changeSchedule(c: Context<Env>, data: object): void {
  const { command, content } = order(data, 'data');
  const commentType = entityTypes.get(ObjectType.COMMENT)!;
  if (command === 'update') {
    const { id, percentComplete, start, finish } = update(content, 'content');
    const changes = Object.entries({ percentComplete, start, finish }).filter(([, value]) => value !== undefined);
    const patch = changes.map(([field, value]) => ({ op: 'add' as const, path: `/${field}`, value }));
    patchItems(c, mspTaskType, [id], patch);
  } else if (command === 'createComment') {
    const { id, text, parentId, parentType } = comment(content, 'content');
    createItem(c, commentType, { id, text, parentId, parentType });
  } else if (command === 'deleteComment') {
    const removed = existingItems(c, commentType, 'delete', removal(content, 'content').comments);
    for (const item of removed) changesOf(c).remove(item);
  } else throw Refusal.badRequest('Unsupported command');
}
