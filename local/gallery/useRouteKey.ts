import { useEffect, useState } from 'react';
import { RouteCommander } from '~/page-framework/router/RouteCommander';
import { samplePageId } from '~/vocabulary/samplePageId.testing';

/** An argument of the gallery's address. */
export function useRouteKey(key: string): string | undefined {
  const [value, setValue] = useState(() => RouteCommander.getKey(key));

  useEffect(() => {
    const commander = new RouteCommander({
      pageId: samplePageId('gallery'),
      key,
      onSets: setValue,
      onChanged: setValue,
      onRemoved: () => setValue(undefined),
    });
    // It may have changed since the first drawing.
    setValue(RouteCommander.getKey(key));
    return () => commander.destroy();
  }, [key]);

  return value;
}
