import { makeLogger } from '~/kernel/base/makeLogger';
import type { Elements } from './dom';
import type { ScopeChange, ScopeWatcher } from './ScopeWatcher';
import { watchScope } from './watchScope';

export interface PaneOptions<Scope extends object> {
  scopeDefaults?: Partial<Scope>;
}

const logger = makeLogger('base-component');

/**
 * The base of the older widgets: a scope object, and the elements bound to it. The constructor calls `defineScope()`
 * before a subclass's field initialisers run, so subclasses `declare` their fields and set them there or in `init`.
 */
export class BasePaneClass<Scope extends object = Record<string, unknown>> {
  protected scope: Scope;
  protected wsInst?: ScopeWatcher;
  protected content?: Elements;

  constructor() {
    this.scope = this.defineScope();
    if (!this.scope) logger.error('BasePaneClass#no scope');
  }

  /** An option named like a method of the widget is passed to it: `{ onChange: save }` calls `onChange(save)`. */
  init(options: PaneOptions<Scope> = {}): void {
    if (options.scopeDefaults) this.setInScope(options.scopeDefaults);
    this.callMethods(options);
  }

  /** Every field that the template shows, with its default. */
  defineScope(): Scope {
    return {} as Scope;
  }

  /** Replaces the scope object. Call it before `prepareContent`: existing bindings keep watching the old object. */
  setScope(fields: Partial<Scope>): void {
    this.scope = { ...this.scope, ...fields };
  }

  prepareContent(content?: Elements): void {
    if (!content?.length) return;
    this.wsInst?.destroy();
    this.wsInst = watchScope(content, this.scope);
    this.content = content;
  }

  destroy(): void {
    this.wsInst?.destroy();
    this.content?.remove();
    this.wsInst = undefined;
    this.content = undefined;
  }

  /** Assigns what is given; null and missing values leave a field as it is. */
  setInScope(fields: Partial<Scope>): void {
    for (const [name, value] of Object.entries(fields)) {
      if (value !== null && value !== undefined) (this.scope as Record<string, unknown>)[name] = value;
    }
  }

  getFromScope<Name extends keyof Scope>(name: Name): Scope[Name] {
    return this.scope[name];
  }

  getScope(): Scope {
    return this.scope;
  }

  /** The subscription ends at the next `prepareContent`. */
  onScopeFieldChanged<Value>(path: string, callback: (val: Value, old: Value, pos?: number) => void): void {
    this.wsInst?.on('change', (change: ScopeChange<Value>) => {
      if (change.path === path) callback(change.val, change.old, change.pos);
    });
  }

  callMethods(options: object): void {
    for (const [name, value] of Object.entries(options)) {
      const method = (this as unknown as Record<string, unknown>)[name];
      // An option must not call a method of this base class, such as `destroy`.
      if (value === undefined || name in BasePaneClass.prototype || typeof method !== 'function') continue;
      method.call(this, value);
    }
  }

  __call(name: string): void {
    console.log(`'${name}()' is missing!`);
  }
}
