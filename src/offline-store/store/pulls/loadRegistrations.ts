import type { Suspend } from '~/kernel/base/Suspend';
import type { LoadKey } from './LoadKey';
import { type ChunkProcessor, ProjectsLoading } from './ProjectsLoading';

/** Registers the receiver of one list of every load. */
export const ChunkStructureLoadingProcessors = (key: LoadKey, processor: ChunkProcessor): void =>
  ProjectsLoading.addChunkProcessor(key, processor);

/** Registers a callback for the moment when a load has filled all collections, before later commands change them. */
export const ProjectsLoadingUpdater = (update: () => void): void => ProjectsLoading.addUpdateListener(update);

/** Registers a callback that saves a collection to the device after a complete load. */
export const CollectionSaveData = (save: () => Suspend): void => ProjectsLoading.addSaveDataCallback(save);

/** Registers a callback that empties a collection, in memory and on the device. */
export const CollectionClearData = (clear: () => void): void => ProjectsLoading.addCollectionClearCallback(clear);
