import { platform } from '../base/platform';
import { port } from './port';

/** Whether files wait to be uploaded. A phone may hold some as long as its queue has not been read. */
export const hasUnsentUploads = port((): boolean => platform.isNative);
