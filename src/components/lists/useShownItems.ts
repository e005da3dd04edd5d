import { useState } from 'react';
import { makeLogger } from '~/kernel/base/makeLogger';

export interface Paging {
  itemsOnPage?: number;
  /** Loads more into the items. */
  onShowMore?: () => unknown;
  hasMore?: () => boolean;
  /** Any change starts the list over. */
  resetScroll?: unknown;
}

interface Progress {
  /** Tells a run of the list from those before it, whose answers may still come. */
  run: { resetScroll: unknown };
  shown: number;
  /** How many items were drawn at the last request, as long as it has changed nothing. */
  askedAt?: number;
}

const logger = makeLogger('infinity-list');

/** How many of the known items a list draws: a number that grows by pages. */
export function useShownItems(known: number, { itemsOnPage = 20, onShowMore, hasMore, resetScroll }: Paging) {
  const start = (): Progress => ({ run: { resetScroll }, shown: itemsOnPage });
  const [progress, setProgress] = useState(start);
  const [isLoading, setIsLoading] = useState(false);
  const { run, shown, askedAt } = progress;
  const drawn = Math.min(shown, known);

  if (!Object.is(run.resetScroll, resetScroll)) setProgress(start());
  else if (askedAt !== undefined && askedAt !== drawn) setProgress({ ...progress, askedAt: undefined });

  const change = (changes: Partial<Progress>) => setProgress((now) => (now.run === run ? { ...now, ...changes } : now));

  async function showMore(): Promise<void> {
    const widened = { shown: shown + itemsOnPage };
    // The owner may have no more to load, and yet hold more than is drawn.
    if (!onShowMore || hasMore?.() === false) return change(widened);
    change({ askedAt: drawn });
    setIsLoading(true);
    try {
      await onShowMore();
      change(widened);
    } catch (failure) {
      logger.error('no more items could be loaded', failure);
    }
    setIsLoading(false);
  }

  const isMoreExpected = drawn < known || Boolean(hasMore?.());
  return { drawn, isLoading, isMoreExpected, isStalled: askedAt === drawn, showMore };
}
