import type { Elements } from './dom';
import { type ScopeChange, ScopeWatcher } from './ScopeWatcher';

/**
 * Shows the fields of a plain object in elements, as their `kv-watch` attributes say, until the watcher is destroyed.
 * Only fields that the scope has by now are bound.
 */
export function watchScope(target: Elements, scope: object): ScopeWatcher;
/** Calls `callback` at every change of one field, such as "title" or "task.title". */
export function watchScope<Value>(
  path: string,
  scope: object,
  callback: (change: ScopeChange<Value>) => unknown,
): ScopeWatcher;
export function watchScope(
  target: Elements | string,
  scope: object,
  callback?: (change: ScopeChange<never>) => unknown,
): ScopeWatcher {
  return new ScopeWatcher(target, scope, callback);
}
