import { describeContext, usualEvents } from '~/data/core/ContextDescription';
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
  additionalData: { [onUpdated]: 'id' },
  writes: 'queue',
  cache: { update: [onUpdated, onCreated], remove: [onDeleted] },
  query: TaskQuery,
  controller: TaskController,
});
