import { platform } from '../base/platform';
import { port } from './port';

/** Whether the server lacks changes of the user. A phone may hold some as long as its queue has not been read. */
export const hasUnsentChanges = port((): boolean => platform.isNative);
