import type { FileCache } from '~/kernel/downloads/FileCache';

/** How an engine loads converted sheets. */
export interface SheetRules {
  readonly parallelRequests: number;
  /** Where files are kept on the device. */
  readonly cache?: FileCache;
  /** Whether a load takes every chunk unless it is told otherwise. */
  readonly loadsAllChunks: boolean;
  /** Whether all layers of the manifest count as loaded, or only those that were asked for. */
  readonly registersAllLayers: boolean;
  /** Whether the figures that did arrive are shown when a chunk did not. */
  readonly showsIncomplete: boolean;
}

export const usualSheetRules: SheetRules = {
  parallelRequests: 5,
  loadsAllChunks: false,
  registersAllLayers: true,
  showsIncomplete: false,
};
