import { ClientException } from '~/kernel/base/ClientException';
import { MongoId } from '~/kernel/ids/MongoId';
import { deepCopy } from '~/kernel/values/objects/deepCopy';
import { isPlainObject } from '~/kernel/values/objects/isPlainObject';
import type { UserWithClaims } from '~/server/session/CurrentUser';
import { HOOK_TYPE } from '~/vocabulary/HOOK_TYPE';
import type { HookFunction } from './HookEvaluator';

/** A rule of a form, as `Hook` of the entities has it. */
export interface HookSource {
  hookType?: HOOK_TYPE;
  hook(): HookFunction;
}

type Verdict = { value?: unknown; errorMessage?: string } | null | undefined;

function throwIfRefused(verdict: unknown): true {
  const { value, errorMessage } = (verdict as Verdict) ?? {};
  if (!value) throw new ClientException(errorMessage ?? '');
  return true;
}

/**
 * One typing error in a rule must not hide all forms, or call a form that has been stored a failure: it counts when the
 * rule is called.
 */
function compile(source: HookSource): HookFunction {
  try {
    return source.hook();
  } catch {
    return (argument) => source.hook()(argument);
  }
}

function setPath(state: object, path: string, value: unknown): void {
  const names = path.split('.');
  const last = names.pop()!;
  let target = state as Record<string, unknown>;
  for (const name of names) target = (target[name] ??= {}) as Record<string, unknown>;
  target[last] = value;
}

/**
 * An object whose behaviour the hooks of a form script. Hooks get copies in plain form and return plain forms, so none
 * of them can reach the object itself.
 */
export abstract class EntityWithHooks<Dto extends object> {
  readonly id: string;
  /** The state as it was loaded, before any hook has changed it. */
  readonly base: Readonly<Dto>;
  private held!: Dto;
  /** The form has not seen the loaded state yet. */
  private isUnseen = false;
  private readonly hooks: Readonly<Partial<Record<HOOK_TYPE, HookFunction>>>;

  /** The last hook of a type counts. */
  constructor(
    plain: Partial<Dto>,
    readonly user: UserWithClaims,
    hooks: readonly HookSource[] = [],
  ) {
    this.id = this.readId(plain) || MongoId.create();
    this.hooks = Object.fromEntries(hooks.map((hook) => [hook.hookType, compile(hook)]));
    this.fromDTO(plain);
    this.base = this.toDTO();
    this.isUnseen = true;
  }

  /** The hook of a loaded state runs when somebody looks at it: a list makes hundreds of objects and shows twenty. */
  protected get content(): Dto {
    if (this.isUnseen) this.onChange();
    return this.held;
  }

  protected set content(content: Dto) {
    this.held = content;
  }

  /** Replaces the state. The constructor calls it, so it may use only `id` and `user`. */
  abstract fromDTO(plain: Partial<Dto>): void;

  toDTO(): Dto {
    return deepCopy(this.content);
  }

  /** Changes the form that a screen shows. */
  get viewUpdate(): HookFunction | undefined {
    return this.hooks[HOOK_TYPE.VIEW_UPDATE];
  }

  /** Lets the form complete or correct the state. A failing hook leaves it as it is. */
  onChange(): void {
    this.isUnseen = false;
    try {
      this.take(this.run(HOOK_TYPE.ON_CHANGE, { base: this.base }));
    } catch (failure) {
      console.error('a hook of a form has failed', failure);
    }
  }

  /** Throws what the hook says if it refuses the changes: the new values by the names of their fields. */
  canChange(changes: Readonly<Record<string, unknown>>): true {
    if (!this.hooks[HOOK_TYPE.CAN_CHANGE]) return true;
    return throwIfRefused(this.run(HOOK_TYPE.CAN_CHANGE, { base: this.base, changes }));
  }

  canSave(): true {
    return this.hooks[HOOK_TYPE.CAN_SAVE] ? throwIfRefused(this.run(HOOK_TYPE.CAN_SAVE)) : true;
  }

  /** The plain form to store. */
  onSave(): Dto {
    const saved = this.run(HOOK_TYPE.ON_SAVE);
    if (!isPlainObject(saved)) return this.toDTO();
    this.checkResult(saved);
    return saved as Dto;
  }

  /** Fills a new object in. */
  onCreate(initData?: object): void {
    this.take(this.run(HOOK_TYPE.ON_CREATE, { initData }));
  }

  canDelete(): boolean {
    return !this.hooks[HOOK_TYPE.CAN_DELETE] || Boolean(this.run(HOOK_TYPE.CAN_DELETE));
  }

  /** A copy with the same hooks and base, on which no hook has run again. */
  clone(): this {
    const copy = Object.create(Object.getPrototypeOf(this) as object) as this;
    return Object.assign(copy, this, { held: this.toDTO() });
  }

  /** Throws if a hook has returned what could neither be shown nor stored. */
  protected checkResult(_plain: Readonly<Record<string, unknown>>): void {}

  protected readId(plain: Partial<Dto>): string | undefined {
    return (plain as { id?: string }).id;
  }

  /** Sets the value at a path such as "task.title", if the hooks allow it. */
  protected setValueByField(path: string, value: unknown): void {
    this.canChange({ [path]: value });
    setPath(this.content, path, deepCopy(value));
    this.onChange();
  }

  private run(type: HOOK_TYPE, more: object = {}): unknown {
    return this.hooks[type]?.({ ...more, item: this.content, user: this.user });
  }

  /** A hook that returns nothing changes nothing. */
  private take(result: unknown): void {
    if (!isPlainObject(result)) return;
    this.checkResult(result);
    this.fromDTO(result as Partial<Dto>);
  }
}
