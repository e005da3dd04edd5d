import { EventBus } from '~/kernel/base/EventBus';
import { Entity } from '~/data/core/Entity';
import { entityClass } from '~/data/core/entityClass';
import { EntityMapper } from '~/data/core/EntityMapper';
import { flag, list, record, text, time } from '~/data/core/fields';
import { RepositoryCache } from '~/data/core/RepositoryCache';
import type { Bench } from './Bench.ts';

const COUNT = 10_000;

class Task extends entityClass('task', Entity, {
  name: text,
  description: text,
  state: text,
  categoryId: text,
  dueDate: time,
  isLocked: flag,
  assignUsers: list(),
  location: record<{ x: number; y: number }>(),
}) {}

const items = Array.from({ length: COUNT }, (_, index) => ({
  id: `task-${index}`,
  type: 'task',
  name: `Check the wall ${index}`,
  description: 'Cracks along the joint',
  state: 'opened',
  categoryId: 'c1',
  dueDate: index,
  createdDate: index,
  owner: 'u1',
  assignUsers: ['u1', 'u2'],
  location: { x: index, y: 1 },
  ancestry: `/project-${index % 50}:PROJECT/plan-${index % 500}:PLAN/sheet-${index}:SHEET`,
  notDeclared: 1,
}));

export const mapping: Bench = {
  name: `${COUNT} entities mapped and cached`,
  run() {
    new RepositoryCache({ update: [], remove: [] }, 'task', new EventBus('bench')).add(items);
    return EntityMapper.toDomainEntities(Task, items);
  },
  baseline: {
    name: 'structuredClone',
    run: () => structuredClone(items),
  },
};
