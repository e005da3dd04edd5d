import { makeLogger } from '~/kernel/base/makeLogger';

const logger = makeLogger('pages');

/**
 * Runs a page's hook or a listener during a page change. Errors are logged, not thrown, so that the change completes.
 */
export function attempt<T>(run: () => T): T | undefined {
  try {
    return run();
  } catch (failure) {
    logger.error('a change of pages goes on after a failure', failure);
    return undefined;
  }
}
