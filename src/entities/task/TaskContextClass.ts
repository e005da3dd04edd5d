import { describeContext, usualEvents } from '~/data/core/ContextDescription';
import type { ParsedEvent } from '~/data/sync/ParsedEvent';
import { EventType } from '~/vocabulary/EventType';
import { ProjectTaskEvents } from '~/vocabulary/events/entities/ProjectTaskEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import { Task } from './Task';
import { TaskController } from './TaskController';
import { TaskQuery } from './TaskQuery';

declare module '~/data/core/EntityContexts' {
  interface EntityContexts {
    task: { controller: TaskController; query: TaskQuery };
  }
}

const { onCreated, onUpdated, onDeleted } = ProjectTaskEvents;

export const TaskContextClass = describeContext({
  name: ObjectType.TASK,
  entity: Task,
  events: { ...usualEvents(onUpdated, onDeleted), CREATE: onCreated, MOVE: onUpdated, CLONE: onUpdated },
  localEvents: { CREATE: onCreated, UPDATE: onUpdated, DELETE: onDeleted },
  // A task's history reads the server's event by its id.
  additionalData: {
    [onUpdated]: 'id',
    // Only the server's events have an id. A local one may also mean that this user has lost the right to see the task.
    [onDeleted]: ({ id, eventType }: ParsedEvent) => Boolean(id) && eventType === EventType.DELETE,
  },
  writes: 'queue',
  cache: { update: [onUpdated, onCreated], remove: [onDeleted] },
  query: TaskQuery,
  controller: TaskController,
});
