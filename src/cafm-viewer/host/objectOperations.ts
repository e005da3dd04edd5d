/*
 * Passes the host's requests about objects to the loader, and reads ids from the manifest and
 * properties from the figures that are drawn.
 */
import type { CafmEngine } from '../engine/CafmEngine';
import type { CafmHost, ObjectOperations } from './CafmHost';

export const objectOperations = (
  { helpers, internal }: CafmHost,
  { loader }: CafmEngine,
): Omit<ObjectOperations, 'AddObjects' | 'ClearObjects'> => ({
  GetObjectsIds: () => helpers.getManifestList('objects', 'id'),

  LoadObjects: (objectIds, groups) => loader.loadLayersAndGroups([], groups, objectIds),

  // Dropping comes first, then hiding; the host gets the result of the hiding.
  UnLoadObjects(objectIds, groups) {
    loader.dropObjects(objectIds, groups);
    return internal.setObjectsVisible(false, objectIds, groups);
  },

  LoadAllObjects: () => loader.loadLayersAndGroups([], helpers.getManifestList('groups')),

  UnLoadAllObjects() {
    loader.dropObjects();
    return internal.setObjectsVisible(false);
  },

  // The list has an entry for each figure found, under that figure's own object id.
  GetObjectsProperties: (objectIds) =>
    helpers
      .getFiguresFromObjIds(objectIds)
      .map((figure) => ({ id: figure.objectId(), properties: figure.customProps() })),
});
