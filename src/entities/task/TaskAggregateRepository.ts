import { ContainerModule } from 'inversify';
import { MongoId } from '~/kernel/ids/MongoId';
import type { UserWithClaims } from '~/server/session/CurrentUser';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { EntityMapper } from '~/data/core/entity/EntityMapper';
import { type AggregateParts, AggregateRepository } from '~/data/hooks/AggregateRepository';
import type { HookSource } from '~/data/hooks/EntityWithHooks';
import { ObjectType } from '~/vocabulary/ObjectType';
import { TaskAggregate, type TaskDto } from './TaskAggregate';

export const TaskDiType = { TaskAggregateRepository: 'TaskAggregateRepository' } as const;

const getTasks = () => DomainContextProvider.byType(ObjectType.TASK);

/** The form of tasks is the one with the tag "task"; its instance names the task as its parent. */
export class TaskAggregateRepository extends AggregateRepository<TaskDto, TaskAggregate> {
  constructor() {
    super({
      query: {
        async getById(id) {
          const task = await getTasks().query().getById(id);
          const forms = DomainContextProvider.queryByType(ObjectType.FORM_INSTANCE);
          const [formInstance] = await forms.getWhereFormInstanceList({ parentId: id });
          return task && { ...(EntityMapper.toPlainObject(task) as TaskDto), formInstanceId: formInstance?.id };
        },
      },
      service: {
        createEntity: (initData) => ({ ...initData, id: MongoId.create() }),
        remove: (ids) => getTasks().controller().archiveTasks(ids),
      },
    });
  }

  protected async findFormId(): Promise<string | undefined> {
    const [tag] = await DomainContextProvider.queryByType(ObjectType.TAG).getWhereTags({ title: ObjectType.TASK });
    if (!tag) return undefined;
    const [form] = await DomainContextProvider.queryByType(ObjectType.FORM).getWhereForms({ tags: tag.id });
    return form?.id;
  }

  protected toEntity(
    { entity, formInstance }: AggregateParts<TaskDto>,
    user: UserWithClaims,
    hooks: readonly HookSource[],
  ): TaskAggregate {
    return new TaskAggregate({ task: entity, formInstance }, user, hooks);
  }
}

export const taskModule = new ContainerModule(({ bind }) => {
  bind(TaskDiType.TaskAggregateRepository)
    .toDynamicValue(() => new TaskAggregateRepository())
    .inSingletonScope();
});
