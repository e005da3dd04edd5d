/*
 * Keeps the contents of the open place up to date for a component. It loads on mounting, when the
 * place changes, and whenever rights or the listed entities send an event. Loads can overlap, so
 * each takes a mark at its start and only the newest may set the state or show an error.
 */
import { useCallback, useEffect, useState } from 'react';
import { Broadcast } from '~/kernel/base/Broadcast';
import { latestOnly } from '~/kernel/values/latestOnly';
import type { RequestFailure } from '~/server/rest/RequestFailure';
import { RequestUtils } from '~/server/rest/RequestUtils';
import { awaitStartContexts } from '~/data/start/awaitStartContexts';
import { onRightsChanged } from '~/access/onRightsChanged';
import { FavoriteEvents } from '~/vocabulary/events/FavoriteEvents';
import { ProjectEntriesEvents } from '~/vocabulary/events/ProjectEntriesEvents';
import { SheetEvents } from '~/vocabulary/events/SheetEvents';
import type { Place } from './placeTypes';
import { type Listed, readPlaces } from './readPlaces';

/**
 * One name for all the subscriptions, so a single `off` removes them together.
 */
const NAMESPACE = '.gallery-places';
const EVENTS = [ProjectEntriesEvents, SheetEvents, FavoriteEvents].flatMap((table) => Object.values(table));

/** What lies in a place, read again whenever something has changed. */
export function usePlaces(open?: Place): Listed | undefined {
  const [listed, setListed] = useState<Listed & { open?: Place }>();
  // `latestOnly` is passed uncalled: React calls it once, and the same counter serves each later
  // render.
  const [loads] = useState(latestOnly);

  const load = useCallback(async () => {
    // Taken before the first `await`, so the order of loads is the order in which they were asked
    // for, not that in which they finish.
    const isNewest = loads.next();
    try {
      await awaitStartContexts();
      const read = await readPlaces(open);
      // The place is stored beside its contents, so the result can be matched with the place open
      // now.
      if (isNewest()) setListed({ ...read, open });
    } catch (failure) {
      if (isNewest()) RequestUtils.showRequestError(failure, (failure as RequestFailure).message);
    }
  }, [loads, open]);

  useEffect(() => {
    void load();
    const stopFollowing = onRightsChanged(() => void load());
    Broadcast.on(EVENTS, NAMESPACE, () => void load());
    return () => {
      loads.drop();
      stopFollowing();
      Broadcast.off(NAMESPACE);
    };
  }, [load, loads]);

  // What was read for the former place would offer its actions under the new one.
  return listed?.open === open ? listed : undefined;
}
