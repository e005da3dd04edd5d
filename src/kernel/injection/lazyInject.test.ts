import { ContainerModule, type ServiceIdentifier } from 'inversify';
import { afterEach, expect, test } from 'vitest';
import { DiContainer } from './DiContainer';
import { lazyInject } from './lazyInject';
import { useInject } from './useInject';

interface Clock {
  now: number;
}
const CLOCK = Symbol('Clock') as ServiceIdentifier<Clock>;

class Store {
  constructor(readonly clock: Clock) {}
}
class View {
  declare readonly store: Store;
  declare readonly clock: Clock;
}
lazyInject(View.prototype, 'store', Store);
lazyInject(View.prototype, 'clock', CLOCK);

const module = new ContainerModule(({ bind }) => {
  bind(CLOCK).toDynamicValue(() => ({ now: 1 }));
  bind(Store)
    .toResolvedValue((clock) => new Store(clock), [CLOCK])
    .inSingletonScope();
});
afterEach(() => DiContainer.unload(module));

test('resolves a property when it is first read', () => {
  const [first, second] = [new View(), new View()];
  expect(() => first.store).toThrow();
  DiContainer.load(module);
  expect(first.store).toBeInstanceOf(Store);
  expect(second.store).toBe(first.store);
  expect(first.clock).toBe(first.clock);
  expect(second.clock).not.toBe(first.clock);
  expect(useInject(Store)).toBe(first.store);
});
