import { text } from '~/data/core/entity/fields';
import { RepositoryCache } from '~/data/core/RepositoryCache';
import { SyncService } from '~/data/sync/SyncService';
import { EventBus } from '~/kernel/base/EventBus';
import { AppConfig } from '~/kernel/config/AppConfig';
import { WebsocketEvents } from '~/vocabulary/events/WebsocketEvents';
import { busEvent } from '~/vocabulary/eventTable';
import type { Bench } from '../Bench.ts';

const TYPES = ['project', 'plan', 'sheet', 'task', 'comment'];
const EVENTS = 10_000;
const PIECES = 10;

AppConfig.server.wsStream = 'ws://bench';

const updated = (name: string) => busEvent<[changes: { id: string }]>(`${name}-updated`);
const idOf = (index: number) => `item-${index % 2000}`;

function makeMessage(from: number, count: number): string {
  const events = Array.from({ length: count }, (_, index) => ({
    id: `event-${from + index}`,
    eventType: 'UPDATE',
    objectType: TYPES[index % TYPES.length],
    objectId: idOf(from + index),
    changes: [
      { field: 'name', value: `Floor ${index}` },
      { field: 'position', value: `${index}` },
      { field: 'assignUsers', value: '["5f3a"]' },
    ],
  }));
  return JSON.stringify(events);
}

/** An app with its caches filled, as it is after hours of work; answers when the last event has arrived. */
function makeApp() {
  const bus = new EventBus('bench');
  const contexts = TYPES.map((name) => ({
    name,
    fields: { name: text },
    domainEventNames: () => ({ UPDATE: updated(name) }),
    localEventNames: () => undefined,
    additionalData: () => undefined,
  }));
  for (const name of TYPES) {
    const cache = new RepositoryCache({ update: [updated(name)], remove: [] }, name, bus);
    cache.add(Array.from({ length: 2000 }, (_, index) => ({ id: idOf(index) })));
  }
  new SyncService(contexts, { get: async () => [], post: async () => {} } as never, { bus });

  return (messages: readonly string[]) =>
    new Promise<void>((resolve) => {
      let left = EVENTS;
      const count = () => {
        if (--left) return;
        bus.off('.run');
        resolve();
      };
      for (const name of TYPES) bus.on(updated(name), '.run', count);
      for (const data of messages)
        bus.trig(WebsocketEvents.onMessage, { data, target: { url: 'ws://bench?' } }, { id: 'me', type: 'user' });
    });
}

const whole = [makeMessage(0, EVENTS)];
const pieces = Array.from({ length: PIECES }, (_, index) => makeMessage((index * EVENTS) / PIECES, EVENTS / PIECES));
const receive = makeApp();

/** A ratio near 1 says that the time grows with the number of events and no faster. */
export const replay: Bench = {
  name: 'events: 10,000 missed ones, into the caches of 5 types',
  maxRatio: 2,
  run: () => receive(whole),
  baseline: { name: 'the same in ten messages', run: () => receive(pieces) },
};
