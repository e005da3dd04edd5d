import { EventBus } from '~/kernel/base/EventBus';
import { guid } from '~/kernel/values/guid';
import { type BusEvent, busEvent } from '~/vocabulary/eventTable';
import { bindElements } from './bindElements';
import type { Elements } from './dom';
import { resolvePath } from './resolvePath';
import { type FieldListener, ScopeWatch } from './ScopeWatch';

export interface ScopeChange<Value = unknown> {
  path: string;
  val: Value;
  old: Value;
  /** For a change inside a list, the first changed index. */
  pos?: number;
}

type OnChange = (change: ScopeChange<never>) => unknown;

/** Only the listener knows what type the value at its path has. */
type ChangeEvent = BusEvent<[change: ScopeChange<never>]>;

const BindingBus = new EventBus('binding');

const announce = (name: ChangeEvent, change: ScopeChange) => void BindingBus.trig(name, change as ScopeChange<never>);

/** Raises the change events of one path, once per change, however many elements show it. */
class PathObserver implements FieldListener {
  users = 0;
  private readonly found: ReturnType<typeof resolvePath>;

  constructor(
    private readonly meta: ScopeMeta,
    scope: object,
    private readonly path: string,
  ) {
    this.found = resolvePath(scope, path);
    if (this.found) ScopeWatch.add(this.found[0], [this.found[1]], this, true);
  }

  onField(name: string, val: unknown, old: unknown, pos?: number): void {
    if (name !== this.found![1]) return;
    const change: ScopeChange = { path: this.path, val, old, pos };
    announce(this.meta.message('path', this.path), change);
    announce(this.meta.message('change'), change);
  }

  end(): void {
    if (this.found) ScopeWatch.remove(this.found[0], this);
  }
}

/** What all bindings of a scope share. */
class ScopeMeta {
  private static readonly known = new WeakMap<object, ScopeMeta>();

  readonly guid = guid();
  private readonly paths = new Map<string, PathObserver>();

  static of(scope: object): ScopeMeta {
    const meta = ScopeMeta.known.get(scope) ?? new ScopeMeta();
    ScopeMeta.known.set(scope, meta);
    return meta;
  }

  message = (type: string, path = ''): ChangeEvent => busEvent(`${this.guid}#${type}#${path}`);

  follow(scope: object, path: string): void {
    const observer = this.paths.get(path) ?? new PathObserver(this, scope, path);
    observer.users++;
    this.paths.set(path, observer);
  }

  leave(path: string): void {
    const observer = this.paths.get(path)!;
    if (--observer.users) return;
    observer.end();
    this.paths.delete(path);
  }
}

/** One binding of a scope: to elements, or of one path to a function. */
export class ScopeWatcher {
  private readonly parentId = guid();
  private readonly namespace = `.${this.parentId}` as const;
  private readonly meta: ScopeMeta;
  private binding?: ReturnType<typeof bindElements>;
  private paths: readonly string[];

  constructor(
    private target: Elements | string | undefined,
    scope: object,
    callback?: OnChange,
  ) {
    this.meta = ScopeMeta.of(scope);
    if (typeof target === 'string') this.paths = callback ? [target] : [];
    else {
      this.binding = bindElements(target?.get() ?? [], scope);
      this.paths = this.binding.paths;
    }
    for (const path of this.paths) this.meta.follow(scope, path);
    if (typeof target === 'string' && callback) {
      BindingBus.on(this.meta.message('path', target), this.namespace, (change) => {
        callback(change);
      });
    }
  }

  getElement(): Elements | string | undefined {
    return this.target;
  }

  getId(): string {
    return this.parentId;
  }

  getMessageByType(type: string): ChangeEvent {
    return this.meta.message(type);
  }

  /** Calls the "change" listeners, as if the field had been assigned. */
  trigChanges(change: ScopeChange): void {
    announce(this.getMessageByType('change'), change);
  }

  on(type: string, callback: OnChange): void {
    BindingBus.on(this.getMessageByType(type), this.namespace, callback);
  }

  off(type: string, callback?: OnChange): void {
    BindingBus.off(this.getMessageByType(type), this.namespace, callback);
  }

  one(type: string, callback: OnChange): void {
    BindingBus.one(this.getMessageByType(type), this.namespace, callback);
  }

  /** Removes this binding and its listeners. Other bindings of the same scope are not affected. */
  destroy(): void {
    BindingBus.off(this.namespace);
    this.binding?.release();
    for (const path of this.paths) this.meta.leave(path);
    this.binding = undefined;
    this.paths = [];
    this.target = undefined;
  }
}
