import { EventBus } from '~/kernel/base/EventBus';
import { busEvent } from '~/vocabulary/eventTable';
import type { Bench } from '../Bench.ts';

const DELIVERIES = 100_000;
const LISTENERS = Array.from({ length: 10 }, () => () => heard++);
let heard = 0;

const counted = busEvent<[count: number]>('event');
const bus = new EventBus('bench');
const target = new EventTarget();
for (const listener of LISTENERS) {
  bus.on(counted, listener);
  target.addEventListener('event', listener);
}

export const deliveries: Bench = {
  name: 'event bus: 100,000 deliveries to 10 listeners',
  run() {
    for (let count = 0; count < DELIVERIES; count++) bus.trig(counted, count);
  },
  baseline: {
    name: "the browser's EventTarget",
    run() {
      for (let count = 0; count < DELIVERIES; count++)
        target.dispatchEvent(new CustomEvent('event', { detail: count }));
    },
  },
};
