import { Broadcast } from '~/kernel/base/Broadcast';
import { ClientException } from '~/kernel/base/ClientException';
import { CommonLogger } from '~/kernel/base/CommonLogger';
import type { EventBus } from '~/kernel/base/EventBus';
import { KeptAnswer } from '~/kernel/values/KeptAnswer';
import { CurrentUser, type UserWithClaims } from '~/server/session/CurrentUser';
import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';
import { HookEvents } from '~/vocabulary/events/entities/HookEvents';
import { HOOK_TYPE } from '~/vocabulary/HOOK_TYPE';
import { ObjectType } from '~/vocabulary/ObjectType';
import { DomainContextProvider } from '../core/DomainContextProvider';
import { awaitStartContexts } from '../start/awaitStartContexts';
import { afterGaps } from '../sync/afterGaps';
import type { EntityWithHooks, HookSource } from './EntityWithHooks';

const getFormInstances = () => DomainContextProvider.byType(ObjectType.FORM_INSTANCE);

type FormInstance = Awaited<ReturnType<ReturnType<ReturnType<typeof getFormInstances>['controller']>['createEntity']>>;

/** An entity with the form that holds its custom fields, both in plain form. */
export interface AggregateParts<Entity> {
  entity: Entity;
  formInstance: ReturnType<FormInstance['toDTO']>;
}

interface StoredEntity {
  formInstanceId?: string;
}

export interface AggregateSource<Entity> {
  query: { getById(id: string): Promise<Entity | undefined> };
  /** `createEntity` makes a new item without saving it. */
  service: {
    createEntity(initData?: object): Entity | Promise<Entity>;
    remove(ids: readonly string[]): Promise<unknown>;
  };
}

/** The base of repositories whose entities are scripted by the hooks of one form. */
export abstract class AggregateRepository<Entity extends StoredEntity, Aggregate extends EntityWithHooks<object>> {
  private readonly hooks = new KeptAnswer(() => this.readHooks());

  constructor(
    private readonly source: AggregateSource<Entity>,
    bus: EventBus = Broadcast,
  ) {
    const renewHooks = () => {
      this.hooks.expire();
      this.requestHooks().catch((failure) => CommonLogger.error('the hooks of a form could not be read', failure));
    };
    // Prepended, so that the hooks are renewed before a screen follows the same event. `forget` below is prepended
    // later, and so runs before this.
    bus.on([CalverinEvents.onLogin, ...Object.values(HookEvents)], renewHooks, undefined, true);
    afterGaps(() => this.hooks.expire(), bus);
    // The next user may belong to another organisation, which has hooks of its own.
    bus.on([CalverinEvents.onLogin, CalverinEvents.onLogout], () => this.hooks.forget(), undefined, true);
  }

  /** The form whose hooks script the aggregates; without one they have no hooks. */
  protected abstract findFormId(): Promise<string | undefined>;

  protected abstract toEntity(
    parts: AggregateParts<Entity>,
    user: UserWithClaims,
    hooks: readonly HookSource[],
  ): Aggregate;

  async getById(id: string): Promise<Aggregate> {
    return this.make(await this.readParts(id), 'getById');
  }

  /** A new aggregate, which is not saved. */
  async createEntity(initData: object = {}): Promise<Aggregate> {
    this.getUser('createEntity');
    await awaitStartContexts();
    const formInstance = await getFormInstances().controller().createEntity(initData);
    const entity = await this.source.service.createEntity(initData);
    const aggregate = await this.make({ entity, formInstance: formInstance.toDTO() }, 'createEntity');
    aggregate.onCreate();
    return aggregate;
  }

  async remove(id: string): Promise<boolean | void> {
    const { entity } = await this.readParts(id);
    await this.source.service.remove([id]);
    if (entity.formInstanceId) await getFormInstances().controller().removeOrphans([entity.formInstanceId]);
  }

  /** Reads the hooks if they may have changed. After that `canCreate` follows them. */
  requestHooks(): Promise<readonly HookSource[]> {
    return this.hooks.get();
  }

  /** True until the hooks have been read. */
  canCreate(): boolean {
    const user = this.getUser('canCreate');
    const hook = this.hooks.known?.find(({ hookType }) => hookType === HOOK_TYPE.CAN_CREATE);
    return !hook || Boolean(hook.hook()({ user }));
  }

  /** What a derived repository stores as its entity when it creates an aggregate. */
  protected toCreateDto({ entity }: AggregateParts<Entity>, formInstanceId: string): Entity {
    const now = Date.now();
    return { ...entity, createdDate: now, updatedDate: now, formInstanceId };
  }

  protected async readParts(id: string): Promise<AggregateParts<Entity>> {
    await awaitStartContexts();
    const entity = await this.source.query.getById(id);
    const forms = getFormInstances().query();
    const formInstance = entity?.formInstanceId ? await forms.getLatestFormInstance(entity.formInstanceId) : undefined;
    if (!entity || !formInstance) {
      throw new ClientException('Warning InspectionRequestAggregateRepository: inspectionRequest not found');
    }
    return { entity, formInstance: formInstance.toDTO() };
  }

  private async readHooks(): Promise<readonly HookSource[]> {
    this.getUser('requestHooks');
    await awaitStartContexts();
    const form = await this.findFormId();
    return form ? DomainContextProvider.queryByType(ObjectType.HOOK).getWhereHooks({ form }) : [];
  }

  protected async make(parts: AggregateParts<Entity>, action: string): Promise<Aggregate> {
    const [aggregate] = await this.makeAll([parts], action);
    return aggregate!;
  }

  protected async makeAll(items: readonly AggregateParts<Entity>[], action: string): Promise<Aggregate[]> {
    const hooks = await this.requestHooks();
    const user = this.getUser(action);
    return items.map((parts) => this.toEntity(parts, user, hooks));
  }

  /** Asked for each time: hooks must never run for the user who was logged in before. */
  protected getUser(action: string): UserWithClaims {
    const user = CurrentUser.getCurrentUserWithParsedToken();
    if (!user) throw new ClientException(`${action} error: current user not found`);
    return user;
  }
}
