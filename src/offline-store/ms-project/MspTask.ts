import { type EscapedHtml, escapeHtml } from '~/kernel/text/escapeHtml';
import { toShownText } from '~/kernel/text/toShownText';
import { type FieldValues, integer, text, time } from '~/data/core/entity/fields';
import { type MspState, MspTaskConst } from '~/vocabulary/MspTaskConst';
import { ObjectType } from '~/vocabulary/ObjectType';
import type { TaskState } from '~/vocabulary/TaskState';
import { pickFields } from '../records/pickFields';
import type { StoreItem } from '../storage/StoreItem';
import { withParent } from '../storage/withParent';

const { MSP_STATE } = MspTaskConst;

/**
 * What the server sends of a task. Without these kinds, the outline position "1.10" would be read as the number 1.1.
 */
export const mspTaskFields = {
  ancestry: text,
  owner: text,
  name: text,
  start: time,
  finish: time,
  /** Whole percent. */
  percentComplete: integer,
  outlinePosition: text,
  /** By the server's clock. */
  modifiedDate: time,
};

type ServerFields = FieldValues<typeof mspTaskFields>;
/** The numbers of the tasks that were created under this one. */
type Counters = Record<`${TaskState}Tasks`, number>;

/** A task of an MS Project schedule. */
export interface MspTask extends StoreItem, ServerFields, Counters {
  ancestry?: string;
  /** The time of the last change that was made on this device, by its own clock. */
  modifiedByClientDate?: number;
  state?: MspState;
  escapedName?: EscapedHtml;
  /** How far the completion may go down while the user corrects it. In memory only. */
  minPercent?: number;
  /** When the completion was last changed on this device. In memory only. */
  percentChangedAt?: number;
  /** Whether the dates were changed on this device. In memory only. */
  isPeriodChanged?: boolean;
}

const STORED_FIELDS = ['id', 'type', 'parentId', 'parentType', 'modifiedByClientDate', ...Object.keys(mspTaskFields)];

export function findState({ percentComplete, finish }: ServerFields): MspState {
  if ((percentComplete ?? 0) >= 100) return MSP_STATE.COMPLETED;
  return finish && finish < Date.now() ? MSP_STATE.OVERDUE : MSP_STATE.OPENED;
}

/**
 * `kept` is the stored task that the record changes. It keeps its state unless the finish date or the completion has
 * changed.
 */
export function makeMspTask(record: StoreItem, kept?: MspTask): MspTask {
  const fields = pickFields(withParent(record), STORED_FIELDS) as StoreItem & ServerFields;
  const { finish, percentComplete } = fields;
  // The first load gives them as they are stored, and an outline may be exported as numbers.
  const [name, outlinePosition] = [fields.name, fields.outlinePosition].map(toShownText);
  const isStateKept = kept && finish === kept.finish && percentComplete === kept.percentComplete;
  return {
    ...fields,
    name,
    outlinePosition,
    type: ObjectType.MSP_TASK,
    state: isStateKept ? kept.state : findState(fields),
    escapedName: name === undefined ? undefined : escapeHtml(name.trim()),
    openedTasks: kept?.openedTasks ?? 0,
    completedTasks: kept?.completedTasks ?? 0,
    verifiedTasks: kept?.verifiedTasks ?? 0,
  };
}

export const toStoredMspTask = (task: MspTask): { id: string } => ({ id: task.id, ...pickFields(task, STORED_FIELDS) });
