import { EventBus } from '~/kernel/base/EventBus';
import { EntityMapper } from '~/data/core/entity/EntityMapper';
import { RepositoryCache } from '~/data/core/RepositoryCache';
import { Task } from '~/entities/task/Task';
import type { Bench } from '../Bench.ts';

const COUNT = 10_000;

const items = Array.from({ length: COUNT }, (_, index) => ({
  id: `task-${index}`,
  type: 'task',
  title: `Check the wall ${index}`,
  description: 'Cracks along the joint',
  state: 'opened',
  categoryIds: ['c1'],
  dueDate: index,
  createdDate: index,
  owner: 'u1',
  assignUsers: ['u1', 'u2'],
  points: [{ x: index, y: 1 }],
  ancestry: `/project-${index % 50}:PROJECT/plan-${index % 500}:PLAN/sheet-${index}:SHEET`,
  notDeclared: 1,
}));

export const mapping: Bench = {
  name: `${COUNT} entities mapped and cached`,
  limit: 100,
  run() {
    new RepositoryCache({ update: [], remove: [] }, 'task', new EventBus('bench')).add(items);
    return EntityMapper.toDomainEntities(Task, items);
  },
  baseline: {
    name: 'structuredClone',
    run: () => structuredClone(items),
  },
};
