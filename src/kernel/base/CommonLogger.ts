import { makeLogger } from './makeLogger';

/** For modules without a logger of their own. */
export const CommonLogger = makeLogger('common');
