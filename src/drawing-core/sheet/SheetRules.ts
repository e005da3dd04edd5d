import type { FileCache } from '~/kernel/downloads/FileCache';

/** How an engine loads converted sheets. */
export interface SheetRules {
  readonly parallelRequests: number;
  /** Where files are kept on the device. */
  readonly cache?: FileCache;
  /** The default of the option `loadAllChunks`. */
  readonly loadsAllChunks: boolean;
  /** Whether all layers of the manifest count as loaded, or only those that were asked for. */
  readonly registersAllLayers: boolean;
  /** Whether a missing chunk cancels the others, and what has arrived by then is shown, even if that is nothing. */
  readonly stopsAtMissingChunk: boolean;
}

export const usualSheetRules: SheetRules = {
  parallelRequests: 5,
  loadsAllChunks: false,
  registersAllLayers: true,
  stopsAtMissingChunk: false,
};
