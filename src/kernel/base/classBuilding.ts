import { makeLogger } from './makeLogger';

type Methods = Readonly<Record<string, unknown>>;
type AnyClass = (new (...args: never[]) => object) & { _parent?: object };

const logger = makeLogger('helper');

/** Makes `child` a subclass of `parent`, whose methods it also finds under `_parent`. */
export function inherit(child: AnyClass, parent: AnyClass): void {
  Object.setPrototypeOf(child.prototype, parent.prototype);
  child._parent = parent.prototype;
}

/** Adds methods to a class. A method that the class already defines is logged and skipped. */
export function extendClass(cls: AnyClass, methods: Methods): void {
  for (const [name, method] of Object.entries(methods)) {
    if (Object.hasOwn(cls.prototype, name)) logger.error('trying to define already defined method in prototype!');
    else cls.prototype[name] = method;
  }
}

/** Creates a subclass from a table of methods. `classConstructor` in the table runs after the parent's constructor. */
export function createClass(parent: AnyClass | undefined, table: Methods): AnyClass | undefined {
  if (!parent) {
    logger.error('not defined parent class!');
    return undefined;
  }
  const { classConstructor, ...methods } = table;
  const made: AnyClass = class extends (parent as new (...args: unknown[]) => object) {
    constructor(...args: unknown[]) {
      super(...args);
      if (typeof classConstructor === 'function') classConstructor.apply(this, args);
    }
  };
  made._parent = parent.prototype;
  if (!('getClass' in methods) && !('getClass' in parent.prototype)) extendClass(made, { getClass: () => made });
  extendClass(made, methods);
  return made;
}

/** Copies members into an object. A member that it already has is logged and skipped. */
export function extendObject<T extends object, M extends object>(target: T, members: M): T & M {
  for (const [name, member] of Object.entries(members)) {
    if (Object.hasOwn(target, name)) logger.error(`${name} is already defined`);
    else (target as Record<string, unknown>)[name] = member;
  }
  return target as T & M;
}
