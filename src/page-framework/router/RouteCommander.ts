import { Broadcast } from '~/kernel/base/Broadcast';
import type { EventBus } from '~/kernel/base/EventBus';
import { Helper } from '~/kernel/Helper';
import { NavigationEvents } from '~/vocabulary/events/pages/NavigationEvents';
import { type RouteChange, RouteCommanderEvents } from '~/vocabulary/events/pages/RouteCommanderEvents';
import { RouteEvents } from '~/vocabulary/events/pages/RouteEvents';
import type { RaisableEvent } from '~/vocabulary/eventTable';
import type { PageId } from '~/vocabulary/PageId';
import { Route, type RouteClass } from './Route';

export type RouteValue = string | number | boolean;
export type RouteArguments = Readonly<Record<string, RouteValue | null | undefined>>;

export interface CommanderOptions {
  /** Every page when left out. */
  pageId?: PageId | readonly PageId[];
  key: string;
  onSets?(value: string | undefined): void;
  onChanged?(value: string | undefined): void;
  onRemoved?(value: true): void;
}

type Values = Record<string, string | undefined>;

/** Anything after a second "=" is dropped. A bare key has no value. */
const split = (argument: string) => argument.split('=', 2) as [key: string, value?: string];

export function makeRouteCommander(route: RouteClass = Route, bus: EventBus = Broadcast) {
  let known: Values = {};
  let pageId: PageId | undefined;

  const getAll = (): Values => Object.fromEntries(route.getSubKeys().map(split));

  function raise(event: RaisableEvent<[RouteChange]>, keys: RouteChange['keys']): void {
    if (Object.keys(keys).length) bus.trig(event, { alias: pageId, keys });
  }

  const pick = (values: Values, isPicked: (key: string) => boolean): Values =>
    Object.fromEntries(Object.entries(values).filter(([key]) => isPicked(key)));
  const removed = (values: Values) => Object.fromEntries(Object.keys(values).map((key) => [key, true as const]));

  function followAddress(): void {
    const former = known;
    const next = getAll();
    known = next;
    raise(RouteCommanderEvents.onRemoved, removed(pick(former, (key) => !(key in next))));
    raise(
      RouteCommanderEvents.onSets,
      pick(next, (key) => !(key in former)),
    );
    raise(
      RouteCommanderEvents.onChanged,
      pick(next, (key) => key in former && former[key] !== next[key]),
    );
  }

  function followPage({ nextId }: { nextId: PageId }): void {
    const former = known;
    known = {};
    raise(RouteCommanderEvents.onRemoved, removed(former));
    pageId = nextId;
    known = getAll();
    raise(RouteCommanderEvents.onSets, known);
  }

  /** The static methods read and write the arguments of the address. An instance subscribes to one argument. */
  return class RouteCommander {
    private readonly stop: () => void;

    static install(onStart = Helper.onStart): void {
      onStart(() => {
        bus.on(RouteEvents.changed, followAddress);
        bus.on(NavigationEvents.onChanged, followPage);
      });
    }

    static setKey(key: string, value: RouteValue): void;
    static setKey(values: RouteArguments): void;
    static setKey(first: string | RouteArguments, value?: RouteValue): void {
      const values: RouteArguments = typeof first === 'string' ? { [first]: value } : first;
      const present = route.getSubKeys().map((argument) => {
        const [key, former] = split(argument);
        if (key in values) return `${key}=${values[key]}`;
        return former === undefined ? key : `${key}=${former}`;
      });
      const added = Object.entries(values).filter(([key]) => !RouteCommander.isExist(key));
      route.pushArgs([...present, ...added.map(([key, each]) => `${key}=${each}`)].join('/'));
    }

    static getKey(key: string): string | undefined {
      return route
        .getSubKeys()
        .map(split)
        .find(([name]) => name === key)?.[1];
    }

    static isExist(key: string): boolean {
      return route.getSubKeys().some((argument) => split(argument)[0] === key);
    }

    static removeKey(keys: string | Readonly<Record<string, unknown>>): void {
      const isNamed = (key: string) => (typeof keys === 'string' ? key === keys : key in keys);
      route.dropArgs(
        route
          .getSubKeys()
          .filter((argument) => !isNamed(split(argument)[0]))
          .join('/'),
      );
    }

    static getAll(): Values {
      return getAll();
    }

    static createCommander(options: CommanderOptions): RouteCommander {
      return new RouteCommander(options);
    }

    constructor({ pageId: pages = [], key, ...callbacks }: CommanderOptions) {
      const listeners = (['onSets', 'onChanged', 'onRemoved'] as const).map((name) => {
        const listener = ({ alias, keys }: RouteChange) => {
          const isServed = !pages.length || [pages].flat().some((id) => id === alias);
          if (isServed && key in keys) callbacks[name]?.(keys[key] as string & true);
        };
        bus.on(RouteCommanderEvents[name], listener);
        return [RouteCommanderEvents[name], listener] as const;
      });
      this.stop = () => listeners.forEach(([event, listener]) => bus.off(event, listener));
    }

    destroy(): void {
      this.stop();
    }
  };
}

export const RouteCommander = makeRouteCommander();
