import { useCallback, useSyncExternalStore } from 'react';
import { RouteCommander } from '~/page-framework/router/RouteCommander';
import { samplePageId } from '~/vocabulary/samplePageId.testing';

/** An argument of the gallery's address. */
export function useRouteKey(key: string): string | undefined {
  const subscribe = useCallback(
    (onChange: () => void) => {
      const pageId = samplePageId('gallery');
      const commander = new RouteCommander({ pageId, key, onSets: onChange, onChanged: onChange, onRemoved: onChange });
      return () => commander.destroy();
    },
    [key],
  );
  return useSyncExternalStore(subscribe, () => RouteCommander.getKey(key));
}
