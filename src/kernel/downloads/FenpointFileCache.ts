import { FileCache } from './FileCache';

/** Where the files of plans are kept on a phone. */
export const FenpointFileCache = new FileCache();
