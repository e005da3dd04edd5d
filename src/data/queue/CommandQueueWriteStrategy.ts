import type { PlainItem } from '~/data/core/entity/PlainItem';
import type { WriteStrategy } from '~/data/core/WriteStrategy';
import { Broadcast } from '~/kernel/base/Broadcast';
import type { EventBus } from '~/kernel/base/EventBus';
import type { LoggerClass } from '~/kernel/base/LoggerClass';
import { MongoId } from '~/kernel/ids/MongoId';
import { notify, UNTIL_CLOSED } from '~/kernel/ports/notify';
import { translateText } from '~/kernel/ports/translateText';
import { escapeHtml } from '~/kernel/text/escapeHtml';
import type { BaseApiService } from '~/server/rest/BaseApiService';
import { createPatch, type PatchOperation } from '~/server/rest/createPatch';
import type { RequestFailure } from '~/server/rest/failures/RequestFailure';
import { HttpRequest } from '~/server/rest/HttpRequest';
import { sameUser } from '~/server/session/sameUser';
import { CommandType } from '~/vocabulary/CommandType';
import { CommandQueueEvents } from '~/vocabulary/events/CommandQueueEvents';
import type { PatchData } from './CommandDto';
import { isPosition, sendPatch, setAnyway } from '../rest/sendPatch';
import { readPointer } from './applyPatch';
import type { CommandQueue } from './CommandQueue';
import { labelOf } from './labelOf';
import { leaveOutDecided, pickSeenState } from './leaveOutDecided';
import { addsGroup } from './merging/keepOthers';
import { sendMerged } from './merging/sendMerged';
import { SharedLists } from './merging/SharedLists';

/** Whether the operation changes a member of a field, such as an answer of a form. */
const isInner = (operation: PatchOperation) =>
  addsGroup(operation) || (readPointer(operation.path).length > 1 && !isPosition(operation));

function sendUpdate(
  api: BaseApiService<PlainItem>,
  data: PatchData,
  updates: readonly PatchData[],
  onSend?: (patch?: readonly PatchOperation[]) => void,
): HttpRequest<PlainItem[]> {
  if (!data.formerLists && !data.patch.some(isInner)) return sendPatch(api, data.ids, setAnyway(data.patch), onSend);
  return sendMerged(api, data, updates, onSend);
}

/**
 * A server skips what somebody has deleted for good, such as a form, and the user would take his entries for stored.
 * The queue treats this like a forbidden change: it tells the user, and doesn't try again.
 */
function refuseIfGone(
  api: BaseApiService<PlainItem>,
  { ids }: PatchData,
  request: HttpRequest<PlainItem[]>,
): HttpRequest<PlainItem[]> {
  const check = async () => {
    const changed = await request;
    const isGone = changed?.length === 0 && !(await api.getItems({ ids, includeArchived: true })).length;
    if (isGone) throw { status: 403, message: 'commandQueue.deleted' } satisfies RequestFailure;
    return changed;
  };
  return new HttpRequest(check(), () => request.cancel());
}

/** If others have decided on the state meanwhile, the user is told, and sees what they have set. */
function sendUnlessDecided(
  api: BaseApiService<PlainItem>,
  type: string,
  data: PatchData,
  updates: readonly PatchData[],
  send: (data: PatchData) => HttpRequest<PlainItem[]>,
  bus: EventBus,
): HttpRequest<PlainItem[]> {
  if (!data.seenState) return send(data);
  const isSameUser = sameUser();
  let request = api.getItems({ ids: data.ids, includeArchived: true });
  const run = async () => {
    const [stored] = await request;
    // After a logout, the next user must not send it.
    if (!isSameUser()) throw undefined;
    const patch = stored ? leaveOutDecided(type, data.patch, stored, updates) : data.patch;
    if (patch.length) request = send({ ...data, patch });
    const answer = await request;
    if (patch.length < data.patch.length) {
      notify('warning', translateText('commandQueue.decided', escapeHtml(labelOf(data))), UNTIL_CLOSED);
      bus.trig(CommandQueueEvents.unconfirmed, data.ids[0]!, type);
    }
    return answer;
  };
  return new HttpRequest(run(), () => request.cancel());
}

/**
 * Writes to the command queue. A write resolves as soon as it is stored, and is sent when the server can be reached.
 */
export class CommandQueueWriteStrategy implements WriteStrategy {
  constructor(
    api: BaseApiService<PlainItem>,
    private readonly context: string,
    private readonly queue: Pick<CommandQueue, 'push' | 'addHandler'>,
    private readonly logger: Pick<LoggerClass, 'log'>,
    bus: EventBus = Broadcast,
  ) {
    queue
      .addHandler(context, CommandType.CREATE, (item: PlainItem) => api.createItem(item))
      .addHandler(context, CommandType.UPDATE, (data: PatchData, updates, onSend) => {
        const send = (left: PatchData) => sendUpdate(api, left, updates, onSend);
        return refuseIfGone(api, data, sendUnlessDecided(api, context, data, updates, send, bus));
      })
      .addHandler(context, CommandType.DELETE, (ids: string[]) => api.deleteItem(ids));
  }

  async create(item: Partial<PlainItem>): Promise<PlainItem> {
    // The client makes the id, so that later commands can refer to the item before the server has it.
    const created = { ...item, id: item.id || MongoId.create() };
    await this.push(CommandType.CREATE, created.id, created);
    return created;
  }

  async update(before: PlainItem, after: PlainItem): Promise<PlainItem> {
    const patch = createPatch(before, after);
    const formerLists = SharedLists.pick(before, patch);
    const seenState = pickSeenState(this.context, before, patch);
    const title = labelOf(after);
    const data: PatchData = {
      ids: [after.id],
      patch,
      ...(title && { title }),
      ...(formerLists && { formerLists }),
      ...(seenState !== undefined && { seenState }),
    };
    await this.push(CommandType.UPDATE, after.id, data);
    return after;
  }

  async remove(ids: readonly string[], leaderId = ids[0]): Promise<boolean> {
    if (ids.length) await this.push(CommandType.DELETE, leaderId!, ids);
    return true;
  }

  private push(action: CommandType, entityId: string, data: unknown): Promise<void> {
    const command = { id: MongoId.create(), createdDate: Date.now(), entityId, context: this.context, action, data };
    this.logger.log(`add ${action} command to queue`, command);
    return this.queue.push(command);
  }
}
