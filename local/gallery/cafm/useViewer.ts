/*
 * Loads the viewer's code, puts a viewer into the given place and keeps a log of its events and of
 * the calls made to it. Starting attaches the event handlers before the viewer is published to
 * state; stopping, unmounting or replacing it stops its fenPoint. A call logs a plain result at
 * once and a waited one when its callback runs.
 */
import { type RefObject, useCallback, useEffect, useReducer, useState } from 'react';
import type { HostHandlers, HostOptions, ViewerElement } from '~/cafm-viewer/host/CafmHost';
import { loadCafm } from '~/cafm-viewer/host/loadCafm';
import { makeHandlers } from '~/cafm-viewer/host/makeHandlers';
import type { Control } from './controls';

const MOST_LINES = 500;

/** What a host waits for. */
interface Waited {
  isFail: boolean;
  then(callback: (this: Waited, values: readonly unknown[]) => void): void;
}

const isWaited = (value: unknown): value is Waited => typeof value === 'object' && value !== null && 'then' in value;

function describe(values: readonly unknown[]): string {
  try {
    return values.map((value) => JSON.stringify(value)).join(', ');
  } catch {
    // JSON.stringify throws on a cyclic value; then the whole list is written with String instead.
    return values.map(String).join(', ');
  }
}

interface Viewer {
  /** Undefined while it loads or is stopped. */
  viewer: ViewerElement | undefined;
  /** What the viewer has returned and reported, the latest first. */
  lines: readonly string[];
  start: () => void;
  stop: () => void;
  clear: () => void;
  call: (operation: Control['operation'], args: readonly unknown[]) => void;
}

/** Embeds the viewer as another page would: by `initViewer`, with a handler for each event. */
export function useViewer(place: RefObject<HTMLElement | null>, options: HostOptions): Viewer {
  const [viewer, setViewer] = useState<ViewerElement>();
  /** Without a line, empties the log. */
  const [lines, say] = useReducer(
    (before: readonly string[], line?: string) => (line === undefined ? [] : [line, ...before].slice(0, MOST_LINES)),
    [],
  );

  const start = useCallback(() => {
    void loadCafm().then((cafm) => {
      const element = place.current && cafm.initViewer(place.current, options);
      // Without the host element, as after an unmount during loading, no viewer is created.
      if (!element) return;
      // Just the names are taken from makeHandlers; the viewer gets functions that log the event
      // instead.
      for (const name of Object.keys(makeHandlers()) as (keyof HostHandlers)[]) {
        element[name] = (...values: unknown[]) => say(`${name}(${describe(values)})`);
      }
      setViewer(element);
    });
  }, [place, options]);

  const stop = useCallback(() => {
    viewer?.fenPoint.stop();
    setViewer(undefined);
  }, [viewer]);

  useEffect(start, [start]);
  useEffect(() => () => void viewer?.fenPoint.stop(), [viewer]);

  function call(operation: Control['operation'], args: readonly unknown[]): void {
    // Reflect.apply keeps the viewer as this for a method that is looked up by name.
    const result: unknown = Reflect.apply(viewer![operation], viewer, args);
    if (!isWaited(result)) return say(`${operation}: ${describe([result])}`);
    // A function and not an arrow, because isFail is read from this.
    result.then(function (values) {
      say(`${operation}: ${this.isFail ? 'failed' : 'done'} ${describe(values)}`);
    });
  }

  return { viewer, lines, start, stop, clear: () => say(), call };
}
