import { Broadcast } from '~/kernel/base/Broadcast';
import type { EventBus } from '~/kernel/base/EventBus';
import { makeLogger } from '~/kernel/base/makeLogger';
import { Helper } from '~/kernel/Helper';
import { RouteEvents } from '~/vocabulary/events/pages/RouteEvents';
import { type AddressHistory, HashHistory } from './HashHistory';
import { parseAddress } from './parseAddress';

export interface MainFieldOptions {
  /** Counts from the last segment before the arguments. */
  index: number;
  onSet?(value: string): void;
  onChanged?(value: string): void;
  onRemoved?(): void;
  onArgsChanged?(args: string[]): void;
}

interface MainField extends MainFieldOptions {
  name: string;
  value?: string;
  /** The arguments that this field knows of. */
  args: string;
}

/** Main segments by index; one without a value is left out of the address. */
export type MainValues = Readonly<Record<number, string | null | undefined>>;

/** Lets the first page's address be written before it is opened. */
const START_AFTER_MS = 10;
/** A history entry before the first page, so that going back from it doesn't leave the app. It names no page. */
const BOTTOM_ENTRY = '__drop__';

const logger = makeLogger('route');
const withSlash = (path: string) => (path && !path.startsWith('/') ? `/${path}` : path);

/** Follows the address after "#" and announces what changes in it. */
export class RouteClass {
  private fields: MainField[] = [];
  private isStarted = false;
  private parsed = parseAddress('');
  private passes = 0;

  constructor(
    private readonly history: AddressHistory = new HashHistory(),
    private readonly bus: EventBus = Broadcast,
  ) {}

  install(onStartEnd = Helper.onStartEnd): void {
    this.history.listen((address) => this.process(address));
    this.startRoute();
    onStartEnd(() => void setTimeout(() => this.start(), START_AFTER_MS));
  }

  /** False until the app has opened its first page. */
  hasStarted(): boolean {
    return this.isStarted;
  }

  /** Parses the current address without raising events. */
  startRoute(): void {
    this.parsed = parseAddress(this.location());
  }

  addMainField(name: string, options: MainFieldOptions): void {
    if (this.fields.some((field) => field.name === name || field.index === options.index)) {
      logger.error('trying to define already defined route main field', name, options.index);
      return;
    }
    this.fields = [...this.fields, { ...options, name, args: '' }].sort((a, b) => a.index - b.index);
  }

  /** Writes an address. Its listeners run synchronously, before this returns. */
  pushState(path: string): void {
    this.history.write(path);
  }

  /** Writes the address that a popup was opened from, which closes the popup. */
  returnTo(path: string): void {
    this.history.returnTo(path);
  }

  /** Changes the arguments of the current address. Adds no entry to the history, and raises only `replaced`. */
  replaceArgs(args: string): void {
    this.history.replace(this.addressWith(args));
    this.startRoute();
    // The former arguments may come back: a user follows the same link twice.
    for (const field of this.fields) field.args = this.parsed.args.join('/');
    this.bus.trig(RouteEvents.replaced);
  }

  /** Writes main segments and drops the arguments, unless new ones are given. */
  pushByField(index: number, value: string | null | undefined, args?: string): void;
  pushByField(values: MainValues, args?: string): void;
  pushByField(first: number | MainValues, ...rest: (string | null | undefined)[]): void {
    const [values, args] = typeof first === 'number' ? [{ [first]: rest[0] }, rest[1]] : [first, rest[0]];
    for (const field of this.fields) {
      if (field.index in values && !values[field.index]) field.value = undefined;
    }
    const main = this.fields
      .map(({ index, value }) => values[index] || value)
      .filter(Boolean)
      .reverse();
    this.pushState(withSlash(main.join('/')) + withSlash(args ?? ''));
  }

  /** Replaces the arguments. */
  pushArgs(args: string): void {
    this.pushState(this.addressWith(args));
  }

  /** Replaces the arguments by some of them, which closes the popups that the others name. */
  dropArgs(args: string): void {
    this.returnTo(this.addressWith(args));
  }

  getSubKeys(): string[] {
    return [...this.parsed.args];
  }

  getAllKeys(): string[] {
    return [...this.parsed.segments];
  }

  getFieldValueByIndex(index: number, path?: string): string | undefined {
    return (path === undefined ? this.parsed : parseAddress(path)).main[index];
  }

  location(): string {
    return this.history.read();
  }

  locationBaseUrl(): string {
    return this.history.baseUrl();
  }

  back(): void {
    this.go(-1);
  }

  go(steps: number): void {
    this.history.go(steps);
  }

  closeOnBack(close: () => void, isOpen?: () => boolean): () => void {
    return this.history.closeOnBack(close, isOpen);
  }

  closeTopmost(): boolean {
    return this.history.closeTopmost();
  }

  /** Whether a dialog or a menu is open over the page. */
  isCovered(): boolean {
    return this.history.isCovered();
  }

  /** The index of the current address in the history. */
  position(): number {
    return this.history.position();
  }

  private addressWith(args: string): string {
    return withSlash([...this.parsed.main].reverse().join('/')) + withSlash(args);
  }

  private start(): void {
    const first = this.location();
    if (this.history.isFresh()) {
      this.pushState(BOTTOM_ENTRY);
      this.isStarted = true;
      this.pushState(first);
    } else {
      this.isStarted = true;
      this.process(first);
    }
    this.bus.trig(RouteEvents.started);
  }

  /** A listener may write another address. The nested call then takes over, and this one skips its remaining steps. */
  private process(address: string): void {
    this.parsed = parseAddress(address);
    if (!this.isStarted) return;
    const pass = ++this.passes;
    const args = this.parsed.args.join('/');
    const steps = [
      () => this.bus.trig(RouteEvents.beforeChange),
      ...this.fields.map((field) => () => this.updateField(field, args)),
      ...this.fields.map((field) => () => this.updateArgs(field, args)),
      () => this.bus.trig(RouteEvents.changed, address),
    ];
    for (const step of steps) {
      step();
      if (pass !== this.passes) return;
    }
  }

  private updateField(field: MainField, args: string): void {
    const former = field.value;
    const value = this.parsed.main[field.index];
    if (value === former) return;
    Object.assign(field, { value, args });
    if (value === undefined) field.onRemoved?.();
    else if (former === undefined) field.onSet?.(value);
    else field.onChanged?.(value);
  }

  private updateArgs(field: MainField, args: string): void {
    if (args === field.args) return;
    field.args = args;
    field.onArgsChanged?.(this.getSubKeys());
  }
}

export const Route = new RouteClass();
