import { expect, test } from 'vitest';
import { busEvent } from '~/vocabulary/eventTable';
import { EventEmitter } from './EventEmitter';

test('a listener that is added during an event hears only the next one', () => {
  const started = busEvent<[string]>('started');
  const emitter = new EventEmitter();
  const heard: string[] = [];
  emitter.on(started, (value) => {
    heard.push(value);
    emitter.on(started, (later) => heard.push(`late ${later}`));
  });
  emitter.emit(started, 'a');
  expect(heard).toEqual(['a']);
  emitter.emit(started, 'b');
  expect(heard).toEqual(['a', 'b', 'late b']);
});
