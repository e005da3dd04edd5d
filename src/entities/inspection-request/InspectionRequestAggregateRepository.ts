import { isSameDay } from 'date-fns';
import equal from 'fast-deep-equal';
import { ContainerModule } from 'inversify';
import { ClientException } from '~/kernel/base/ClientException';
import { DateUtils } from '~/kernel/dates/DateUtils';
import { MongoId } from '~/kernel/ids/MongoId';
import { trackAction } from '~/kernel/ports/trackAction';
import { CurrentUser, type UserWithClaims } from '~/server/session/CurrentUser';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { EntityMapper } from '~/data/core/entity/EntityMapper';
import type { ReadOptions } from '~/data/core/ReadOptions';
import { type AggregateParts, AggregateRepository } from '~/data/hooks/AggregateRepository';
import type { HookSource } from '~/data/hooks/EntityWithHooks';
import { awaitStartContexts } from '~/data/start/awaitStartContexts';
import { AnalyticsEvents } from '~/vocabulary/AnalyticsEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import { RELATION_TYPE } from '~/vocabulary/RELATION_TYPE';
import type { FormInstance, FormInstanceDto } from '../form-instance/FormInstance';
import { FormHooks } from '../hook/FormHooks';
import { InspectionRequest } from './InspectionRequest';
import {
  InspectionRequestAggregate,
  type InspectionRequestAggregateDto,
  type InspectionRequestDto,
} from './InspectionRequestAggregate';
import { InspectionRequestDiType } from './InspectionRequestDiType';
import type { RelationsData } from './RelationsData';
import type { ScheduleFilters } from './ScheduleFilters';

type Parts = AggregateParts<InspectionRequestDto>;

const NOT_FOUND = 'Warning InspectionRequestAggregateRepository';
const TIMES = ['startTime', 'endTime'] as const;

interface Times {
  startTime?: number | null;
  endTime?: number | null;
}

const getRequests = () => DomainContextProvider.byType(ObjectType.INSPECTION_REQUEST);
const getFormInstances = () => DomainContextProvider.byType(ObjectType.FORM_INSTANCE);
const getEvents = () => DomainContextProvider.controllerByType(ObjectType.CALENDAR_EVENT);

const toPlain = (request: InspectionRequest) => EntityMapper.toPlainObject(request) as unknown as InspectionRequestDto;

/** Without the fields that only the form has. */
const toRequest = (data: object) => toPlain(EntityMapper.toDomainEntity(InspectionRequest, data));

const hasTimes = ({ startTime, endTime }: Times) => Boolean(startTime && endTime);

const isMoved = (former: Times, { startTime, endTime }: Times) =>
  (former.startTime ?? null) !== (startTime ?? null) || (former.endTime ?? null) !== (endTime ?? null);

const relate = (firstId: string, secondId: string, kind: RELATION_TYPE): RelationsData => ({
  [`${firstId}_${secondId}`]: { [kind]: true },
});

/** The hook "onSave" may shape everything but which request and which filled form these are. */
function toStored(aggregate: InspectionRequestAggregate): InspectionRequestAggregateDto {
  const { inspectionRequest, formInstance } = aggregate.toDTO();
  const saved = aggregate.onSave();
  return {
    inspectionRequest: { ...(saved.inspectionRequest ?? inspectionRequest), id: inspectionRequest.id },
    formInstance: {
      ...(saved.formInstance ?? formInstance),
      id: formInstance.id,
      formId: saved.formInstance?.formId ?? formInstance.formId,
    },
  };
}

/** The hooks have run already, and the form's own do not apply. */
const toFormInstance = (plain: FormInstanceDto): Promise<FormInstance> =>
  getFormInstances().controller().createEntity(plain);

function trackUpdate(former: InspectionRequestAggregate, changed: InspectionRequestAggregate): void {
  if (former.status !== changed.status) trackAction(AnalyticsEvents.RequestStatusChanged);
  if (!isMoved(former, changed)) return;
  trackAction(AnalyticsEvents.InspectionDateChanged, {
    date_changed: !isSameDay(former.startTime ?? NaN, changed.startTime ?? NaN),
    time_changed: TIMES.some((name) => DateUtils.isTimeChanged(former[name], changed[name])),
    by_author: former.owner === CurrentUser.getUserId(),
  });
}

/** Keeps a request, its filled form and the event in the reviewers' calendars consistent. */
export class InspectionRequestAggregateRepository extends AggregateRepository<
  InspectionRequestDto,
  InspectionRequestAggregate
> {
  /** The records that an aggregate was made of. */
  private readonly origins = new WeakMap<InspectionRequestAggregate, { parts: Parts; hooks: readonly HookSource[] }>();
  /** By request id, the event of a save that has not ended. The next try must not book the time twice. */
  private readonly eventIds = new Map<string, string>();
  /** The forms of all types. */
  private formIds: readonly (string | undefined)[] = [];
  /** By form, the hooks of those that belong to no type any more. Empty for the others. */
  private readonly formerHooks = new Map<string | undefined, readonly HookSource[]>();

  constructor() {
    super({
      query: {
        async getById(id) {
          const request = await getRequests().query().getLatestInspectionRequest(id);
          return request && toPlain(request);
        },
      },
      service: {
        createEntity: (initData) => toRequest({ id: MongoId.create(), ...initData }),
        remove: (ids) => getRequests().controller().removeInspectionRequests(ids),
      },
    });
  }

  async getInspectionRequestAggregateList(
    filters: ScheduleFilters,
    options?: ReadOptions,
    shown?: readonly InspectionRequestAggregate[],
  ): Promise<InspectionRequestAggregate[]> {
    await awaitStartContexts();
    return this.joinFormInstances(await getRequests().query().getWhereInspectionRequestList(filters, options), shown);
  }

  /**
   * Leaves out requests whose form cannot be read. What has not changed since `shown` was read comes back as the same
   * object, and runs no hook again.
   */
  async joinFormInstances(
    requests: readonly InspectionRequest[],
    shown: readonly InspectionRequestAggregate[] = [],
  ): Promise<InspectionRequestAggregate[]> {
    const formIds = requests.flatMap(({ formInstanceId }) => formInstanceId ?? []);
    const instances = await getFormInstances().query().getByIds(formIds);
    const forms = new Map(instances.map((instance) => [instance.id, instance]));
    const parts = requests.flatMap((request) => {
      const instance = forms.get(request.formInstanceId ?? '');
      const formInstance = instance && (EntityMapper.toPlainObject(instance) as unknown as FormInstanceDto);
      return formInstance ? { entity: toPlain(request), formInstance } : [];
    });
    const hooks = await this.requestHooks();
    const current = new Map(shown.map((aggregate) => [aggregate.id, aggregate]));
    for (const { entity, formInstance } of parts) {
      const origin = this.origins.get(current.get(entity.id)!);
      const isCurrent = origin?.hooks === hooks && equal(origin.parts, { entity, formInstance });
      if (!isCurrent) current.delete(entity.id);
    }
    const made = await this.makeAll(
      parts.filter(({ entity }) => !current.has(entity.id)),
      'joinFormInstances',
    );
    for (const aggregate of made) current.set(aggregate.id, aggregate);
    return parts.map(({ entity }) => current.get(entity.id)!);
  }

  /** Resolves with the request as it was sent. After a failure it may be called again with the same request. */
  async create(aggregate: InspectionRequestAggregate): Promise<InspectionRequestAggregate> {
    const user = this.getUser('create');
    aggregate.canSave();
    const { inspectionRequest, formInstance } = toStored(aggregate);
    const request = this.toCreateDto({ entity: toRequest(inspectionRequest), formInstance }, formInstance.id);
    request.relationsData = relate(user.id!, request.id, RELATION_TYPE.OWNER);
    const form = await getFormInstances()
      .controller()
      .createFormInstance(await toFormInstance(formInstance));
    if (hasTimes(request)) await this.book(request, user);
    else await this.cancelBooking(request.id);
    const created = await getRequests()
      .controller()
      .createInspectionRequest({ ...request });
    this.eventIds.delete(request.id);
    trackAction(AnalyticsEvents.RequestCreated);
    return this.make({ entity: toPlain(created), formInstance: form.toDTO() }, 'create');
  }

  /**
   * Sends what differs between `former`, the request as it was read, and `changed`, a clone with the user's edits.
   * Resolves with the request as it was sent. If the time cannot be booked, nothing else is written.
   */
  async update(
    former: InspectionRequestAggregate,
    changed: InspectionRequestAggregate,
  ): Promise<InspectionRequestAggregate> {
    const user = this.getUser('update');
    changed.canSave();
    const [before, after] = [toStored(former), toStored(changed)];
    const request = after.inspectionRequest;
    let freedEventId: string | undefined;
    if (isMoved(former, changed)) {
      if (hasTimes(changed)) await this.moveOrBook(request, user);
      else freedEventId = former.calendarEventId;
    }
    if (freedEventId) request.calendarEventId = undefined;
    // What a form has entered by itself is only stored with an answer.
    const parts: Parts = { entity: request, formInstance: former.base.formInstance };
    const updatedDate = Date.now();
    const isFormChanged = !equal(before.formInstance, after.formInstance);
    if (isFormChanged || !equal(before.inspectionRequest, request)) {
      const requests = getRequests().controller();
      const { base } = former;
      parts.entity = toPlain(
        await requests.updateInspectionRequestFrom({ ...base.inspectionRequest }, { ...request, updatedDate }),
      );
    }
    if (isFormChanged) {
      const instance = await toFormInstance(former.base.formInstance);
      instance.fromDTO({ ...after.formInstance, updatedDate });
      parts.formInstance = (await getFormInstances().controller().updateFormInstance(instance)).toDTO();
    }
    // The reviewers are free again.
    if (freedEventId) await getEvents().removeCalendarEvents([freedEventId], request.id);
    trackUpdate(former, changed);
    const saved = await this.make(parts, 'update');
    // A save that starts before this, or after a failure, begins with a request that has no event yet.
    this.eventIds.delete(request.id);
    return saved;
  }

  /**
   * Removes the requests that the hooks allow to remove, with their events and forms. Resolves with whether these were
   * all. If the server refuses, it rejects and leaves everything as it is.
   */
  override async remove(ids: string | readonly string[]): Promise<boolean> {
    const found = await this.getInspectionRequestAggregateList({ id: [ids].flat() });
    const removed = found.filter((aggregate) => aggregate.canDelete());
    const areAll = removed.length === found.length;
    if (!removed.length) return areAll;
    const requestIds = removed.map(({ id }) => id);
    await getRequests().controller().removeInspectionRequests(requestIds);
    const eventIds = removed.flatMap(({ calendarEventId }) => calendarEventId ?? []);
    if (eventIds.length) await getEvents().removeCalendarEvents(eventIds, requestIds[0]);
    const formIds = removed.flatMap(({ formInstanceId }) => formInstanceId ?? []);
    await getFormInstances().controller().removeOrphans(formIds, requestIds[0]);
    return areAll;
  }

  /** Reads one of the two parts again. The given aggregate stays as it is. */
  async updateInAggregate(
    aggregate: InspectionRequestAggregate,
    type: ObjectType,
  ): Promise<InspectionRequestAggregate> {
    const { inspectionRequest: entity, formInstance } = aggregate.toDTO();
    const parts: Parts = { entity, formInstance };
    if (type === ObjectType.INSPECTION_REQUEST) {
      const request = await getRequests().query().getLatestInspectionRequest(aggregate.id);
      if (!request) throw new ClientException(`${NOT_FOUND}: inspectionRequest not found`);
      parts.entity = toPlain(request);
    }
    if (type === ObjectType.FORM_INSTANCE) {
      const form = await getFormInstances().query().getLatestFormInstance(formInstance.id);
      if (!form) throw new ClientException(`${NOT_FOUND}: formInstance not found`);
      parts.formInstance = form.toDTO();
    }
    return this.make(parts, 'updateInAggregate');
  }

  /** The hooks of all requests come from the form of the first type, unless their own form belongs to no type. */
  protected async findFormId(): Promise<string | undefined> {
    const types = await DomainContextProvider.queryByType(ObjectType.INSPECTION_REQUEST_TYPE).getAll();
    this.formIds = types.map(({ formId }) => formId);
    return this.formIds[0];
  }

  /** The hooks of a new form would empty the titles and reviewers of requests that were made with another one. */
  protected override async makeAll(items: readonly Parts[], action: string): Promise<InspectionRequestAggregate[]> {
    await this.requestHooks();
    const formIds = new Set(items.map(({ formInstance }) => formInstance.formId));
    for (const id of formIds) this.formerHooks.set(id, this.formIds.includes(id) ? [] : await FormHooks.getHooks(id));
    return super.makeAll(items, action);
  }

  protected toEntity(parts: Parts, user: UserWithClaims, hooks: readonly HookSource[]): InspectionRequestAggregate {
    const { entity: inspectionRequest, formInstance } = parts;
    const former = this.formerHooks.get(formInstance.formId) ?? [];
    const own = former.length ? former : hooks;
    const aggregate = new InspectionRequestAggregate({ inspectionRequest, formInstance }, user, own);
    this.origins.set(aggregate, { parts, hooks });
    return aggregate;
  }

  /** A colleague may have booked a time since the user has opened the request, or freed it. */
  private async moveOrBook(request: InspectionRequestDto, user: UserWithClaims): Promise<void> {
    const { id, startTime, endTime } = request;
    const latest = await getRequests().query().getLatestInspectionRequest(id);
    // Somebody has removed it, and the reviewers would stay booked for nothing.
    if (!latest) throw new ClientException('');
    const { calendarEventId } = latest;
    if (!calendarEventId) return this.book(request, user);
    await getEvents().updateCalendarEvent({ id: calendarEventId, startTime, endTime });
    request.calendarEventId = calendarEventId;
  }

  /** Books the time of a request that has no event yet, and links the two. */
  private async book(request: InspectionRequestDto, { id: userId = '' }: UserWithClaims): Promise<void> {
    const { id: requestId, startTime, endTime, title = '', description = '', reviewers } = request;
    const id = this.eventIds.get(requestId) ?? MongoId.create();
    this.eventIds.set(requestId, id);
    const relation = relate(requestId, id, RELATION_TYPE.RELATED_TO);
    await getEvents().createCalendarEvent({
      id,
      startTime,
      endTime,
      reviewers,
      owner: userId,
      createdDate: Date.now(),
      comment: `${title}\n${description}`,
      relationsData: { ...relate(userId, id, RELATION_TYPE.OWNER), ...relation },
    });
    request.calendarEventId = id;
    request.relationsData = { ...request.relationsData, ...relation };
  }

  /** Removes the event that an earlier try to save the request has booked. */
  private async cancelBooking(requestId: string): Promise<void> {
    const eventId = this.eventIds.get(requestId);
    if (eventId) await getEvents().removeCalendarEvents([eventId]);
    this.eventIds.delete(requestId);
  }
}

export const inspectionRequestModule = new ContainerModule(({ bind }) => {
  bind(InspectionRequestDiType.InspectionRequestAggregateRepository)
    .toDynamicValue(() => new InspectionRequestAggregateRepository())
    .inSingletonScope();
});
