/*
 * Loads the entities of one type, sorts them by name and loads them again on each domain event of
 * that type. Loads may overlap, so each one asks before it stores its result or reports a failure
 * whether it is still the newest.
 */
import { useCallback, useEffect, useState } from 'react';
import { Broadcast } from '~/kernel/base/Broadcast';
import { NaturalSort } from '~/kernel/text/NaturalSort';
import { latestOnly } from '~/kernel/values/latestOnly';
import { showFailure } from '~/server/rest/showFailure';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { awaitStartContexts } from '~/data/start/awaitStartContexts';
import type { Item, Kind } from './kinds';

const NAMESPACE = '.gallery-entities';

/** There can be thousands of a type. */
const SHOWN = { pagination: { limit: 200 } };

/** The items of a type, read again whenever one changes. */
export function useItems({ type, nameField = 'name' }: Pick<Kind, 'type' | 'nameField'>): readonly Item[] | undefined {
  // The type is stored beside the items so that a result can be matched with the type now asked
  // for.
  const [found, setFound] = useState<{ type: string; items: readonly Item[] }>();
  const [loads] = useState(latestOnly);

  const load = useCallback(async () => {
    // Must be taken before the first await, so that loads are ranked by when they began and not by
    // when they ended.
    const isNewest = loads.next();
    try {
      await awaitStartContexts();
      const items: Item[] = await DomainContextProvider.queryByType(type).getAll(SHOWN);
      // Sorts the array in place, so it has to run before the items go into state.
      NaturalSort(items, nameField as 'name');
      if (isNewest()) setFound({ type, items });
    } catch (failure) {
      // The failure of an overtaken load is passed over, since a newer one decides what is shown.
      if (isNewest()) showFailure(failure);
    }
  }, [loads, type, nameField]);

  useEffect(() => {
    void load();
    void awaitStartContexts().then(() => {
      const events = Object.values(DomainContextProvider.byType(type).domainEventNames());
      // Names are made unique first, so an event listed twice does not cause two loads. The "off"
      // before "on" clears the handlers of this namespace.
      Broadcast.off(NAMESPACE).on([...new Set(events)], NAMESPACE, () => void load());
    });
    return () => {
      loads.drop();
      Broadcast.off(NAMESPACE);
    };
  }, [load, loads, type]);

  // Right after a switch of type the state still holds the former items; the comparison hides them
  // until the new ones arrive.
  return found?.type === type ? found.items : undefined;
}
