import type { Suspend } from '~/kernel/base/Suspend';
import type { LoadKey } from './LoadKey';
import { type ChunkProcessor, ProjectsLoading } from './ProjectsLoading';

/** Takes one list of every load from now on. */
export const ChunkStructureLoadingProcessors = (key: LoadKey, processor: ChunkProcessor): void =>
  ProjectsLoading.addChunkProcessor(key, processor);

/** Is called when a load has brought everything, to store it. */
export const CollectionSaveData = (save: () => Suspend): void => ProjectsLoading.addSaveDataCallback(save);

/** Is called when what was loaded must be forgotten, on the device too. */
export const CollectionClearData = (clear: () => void): void => ProjectsLoading.addCollectionClearCallback(clear);
