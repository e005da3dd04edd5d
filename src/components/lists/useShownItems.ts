import { useState } from 'react';
import { makeLogger } from '~/kernel/base/makeLogger';

export interface Paging {
  itemsOnPage?: number;
  /** Loads the next page into `items`. */
  onShowMore?: () => unknown;
  hasMore?: () => boolean;
  /** Any change of this value resets the list to its first page. */
  resetScroll?: unknown;
}

interface Progress {
  /** A new object at each reset, so that responses to earlier requests can be ignored. */
  run: { resetScroll: unknown };
  shown: number;
  /** The number of items drawn at the last request. Cleared as soon as that number changes. */
  askedAt?: number;
}

const logger = makeLogger('infinity-list');

/** Tracks how many of the `known` items a list renders. The number grows page by page. */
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
    // A page of the owner may be longer than one of this list, so loaded items that are not drawn yet come first.
    if (drawn < known || !onShowMore || hasMore?.() === false) return change(widened);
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
