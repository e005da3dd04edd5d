/*
 * Saves 50,000 tasks to the queue storage and restores them, timing the longest halt and the whole
 * restore against one JSON call over the same list. Order matters: restore reads what save has
 * written, and the parse baselines read the text that stringify left in stored.
 */
import { PersistedItems } from '~/offline-store/storage/PersistedItems';
import { QueueStorage } from '~/offline-store/storage/QueueStorage';
import { startQueues } from '~/offline-store/storage/startQueues.testing';
import type { StoreItem } from '~/offline-store/storage/StoreItem';
import type { Bench } from '../Bench.ts';
import { longestHalt } from '../longestHalt.ts';

const TASKS = 50_000;

/**
 * Shared by each start, so new queues are given the same database and items as the earlier ones,
 * as after a restart.
 */
const phone = { database: 'bench-lists', items: new Map<string, string>() };
const text = 'Трещина в стяжке у оси 4, расшить и заполнить';
const tasks: StoreItem[] = Array.from({ length: TASKS }, (_, index) => ({
  id: `5f3a${index.toString(16).padStart(20, '0')}`,
  type: 'task',
  ancestry: `/${'8d9e148eb416691fb0c77b82:PROJECT/'.repeat(4)}${index % 500}:SHEET`,
  title: `${text} ${index}`,
  description: `${text}. Срок: до заливки следующего слоя`,
  status: 'OPENED',
  createdDate: 1_700_000_000_000 + index,
  owner: '8d9e148eb416691fb0c77b82',
}));

function start() {
  const { world } = startQueues(phone);
  const storage = new QueueStorage('tasks', { max: 40 }, world);
  return { storage, items: new PersistedItems<StoreItem>({ storage }) };
}

/**
 * Turns the done and fail callbacks into a promise, so that longestHalt can wait for the end and a
 * failed write rejects.
 */
function save(): Promise<void> {
  const { storage } = start();
  return new Promise((resolve, reject) => {
    storage
      .flushToStorage(tasks)
      .done(() => resolve())
      .fail(reject);
  });
}

async function restore(): Promise<void> {
  const { storage, items } = start();
  const list = await new Promise<StoreItem[]>((resolve) => storage.startQu((stored) => resolve(stored as StoreItem[])));
  items.restore(list);
  // A restore that lost tasks would look fast, so the count is checked once they are in items.
  if (items.length !== TASKS) throw new Error(`${items.length} tasks came back`);
}

let stored = '';
const stringify = {
  name: 'one JSON.stringify of them',
  // The assignment keeps the text for parse; void drops it from the result.
  run: () => longestHalt(() => void (stored = JSON.stringify(tasks))),
};
const parse = { name: 'one JSON.parse of them', run: () => longestHalt(() => JSON.parse(stored) as unknown) };

export const phoneLists: Bench[] = [
  {
    name: 'phone: 50,000 tasks saved, longest halt',
    unit: 'ms',
    limit: 100,
    run: () => longestHalt(save),
    baseline: stringify,
  },
  {
    name: 'phone: 50,000 tasks restored, longest halt',
    unit: 'ms',
    limit: 100,
    run: () => longestHalt(restore),
    baseline: parse,
  },
  {
    name: 'phone: the same restore, whole time',
    run: restore,
    baseline: { name: 'one JSON.parse of them', run: () => JSON.parse(stored) as unknown },
  },
];
