import { useCallback, useEffect, useState } from 'react';
import { Broadcast } from '~/kernel/base/Broadcast';
import { NaturalSort } from '~/kernel/text/NaturalSort';
import { latestOnly } from '~/kernel/values/latestOnly';
import type { RequestFailure } from '~/server/rest/RequestFailure';
import { RequestUtils } from '~/server/rest/RequestUtils';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { awaitStartContexts } from '~/data/start/awaitStartContexts';
import type { Item } from './kinds';

const NAMESPACE = '.gallery-entities';

/** The items of a type, read again whenever one changes. */
export function useItems(type: string): readonly Item[] | undefined {
  const [found, setFound] = useState<{ type: string; items: readonly Item[] }>();
  const [loads] = useState(latestOnly);

  const load = useCallback(async () => {
    const isNewest = loads.next();
    try {
      await awaitStartContexts();
      const items: Item[] = await DomainContextProvider.queryByType(type).getAll();
      NaturalSort(items, 'name');
      if (isNewest()) setFound({ type, items });
    } catch (failure) {
      if (isNewest()) RequestUtils.showRequestError(failure, (failure as RequestFailure).message);
    }
  }, [loads, type]);

  useEffect(() => {
    void load();
    void awaitStartContexts().then(() => {
      const events = Object.values(DomainContextProvider.byType(type).domainEventNames());
      Broadcast.off(NAMESPACE).on([...new Set(events)], NAMESPACE, () => void load());
    });
    return () => {
      loads.drop();
      Broadcast.off(NAMESPACE);
    };
  }, [load, loads, type]);

  return found?.type === type ? found.items : undefined;
}
