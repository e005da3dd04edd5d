import { getNow } from '~/kernel/dates/getNow';
import type { ParsedEvent } from '~/data/sync/ParsedEvent';
import { EventType } from '~/vocabulary/EventType';
import { ObjectType } from '~/vocabulary/ObjectType';
import type { OlderComment } from '../collections/TaskComment';
import type { StoreItem } from '../storage/StoreItem';
import { Stream } from '../stream/Stream';
import type { StreamCommand, StreamQueueItem } from '../stream/StreamQueueItem';

/** The changes that users make to schedules, with their payloads. */
interface Payloads {
  /** The id, and the fields that have changed. */
  update: StoreItem;
  createComment: OlderComment;
  deleteComment: { comments: readonly string[] };
}

type Command = keyof Payloads;
type CommandData = { [Name in Command]: { command: Name; content: Payloads[Name]; date: number } }[Command];

const isOfSchedule = ({ type }: Pick<StreamCommand, 'type'>) => type === ObjectType.MSP_TASK;

function findUpdate({ data }: StreamQueueItem): StoreItem | undefined {
  if (!isOfSchedule(data)) return undefined;
  const { command, content } = data.data as CommandData;
  return command === 'update' ? content : undefined;
}

/** The changes of schedules, which the older command stream takes to the server. */
export const MspTaskCommandChannel = {
  isOfSchedule,

  /** `entryId` is the project of the schedule. */
  send<Name extends Command>(command: Name, content: Payloads[Name], { entryId }: { entryId: string }): void {
    Stream.send({ type: ObjectType.MSP_TASK, data: { command, content, date: getNow() } }, entryId);
  },

  /** The values of a task that are still on their way to the server. */
  findUnsent(taskId: string): StoreItem | undefined {
    const updates = Stream.getQueue().flatMap((item) => findUpdate(item) ?? []);
    const ofTask = updates.filter(({ id }) => id === taskId);
    return ofTask.length ? Object.assign({ id: taskId }, ...ofTask) : undefined;
  },

  /** The id of a changed task, with its new values. */
  findUpdate,

  findNewComment(sent: StreamCommand): OlderComment | undefined {
    if (!isOfSchedule(sent)) return undefined;
    const { command, content } = sent.data as CommandData;
    return command === 'createComment' ? content : undefined;
  },

  /** The events that will follow an unsent command. */
  toEvents({ data }: StreamCommand): ParsedEvent[] {
    const { command, content, date } = data as CommandData;
    if (command === 'update') {
      const changes = { ...content, modifiedByClientDate: date };
      return [{ eventType: EventType.UPDATE, context: ObjectType.MSP_TASK, data: changes }];
    }
    if (command === 'createComment') {
      return [{ eventType: EventType.CREATE, context: ObjectType.COMMENT, data: content }];
    }
    return content.comments.map((id) => ({
      eventType: EventType.DELETE,
      context: ObjectType.COMMENT,
      data: { id },
    }));
  },
};
