import { makeLogger } from '~/kernel/base/makeLogger';

const logger = makeLogger('pages');

/** Runs what a page or a listener adds to a change of pages. Its failure is logged: the screen must not stay half-way. */
export function attempt<T>(run: () => T): T | undefined {
  try {
    return run();
  } catch (failure) {
    logger.error('a change of pages goes on after a failure', failure);
    return undefined;
  }
}
