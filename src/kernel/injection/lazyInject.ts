import type { ServiceIdentifier } from 'inversify';
import { useInject } from './useInject';

/**
 * Defines a property that is resolved from the container when it is first read: `lazyInject(View.prototype, 'store',
 * Store)`. The class must `declare` the property, or its own field would hide it.
 */
export function lazyInject<T extends object, K extends keyof T>(
  prototype: T,
  key: K,
  id: ServiceIdentifier<T[K]>,
): void {
  Object.defineProperty(prototype, key, {
    configurable: true,
    get(this: T) {
      const value = useInject(id);
      Object.defineProperty(this, key, { value });
      return value;
    },
  });
}
