/*
 * Translates between what hosts give, which is ids and names in loose forms, and the figures of
 * the engine. Most lookups start from the list of all objects and filter it, so results come in
 * the order of the drawing and unknown ids simply find nothing.
 */
import type { BasePartClass } from '~/drawing-core/parts/BasePartClass';
import { getEntries } from '~/drawing-core/sheet/getEntries';
import type { CafmEngine } from '../engine/CafmEngine';
import { CafmObjectClass } from '../objects/CafmObjectClass';
import type { HostHelpers, Listed } from './CafmHost';
import { getObjectId } from './getObjectId';

export function makeHelpers({ api, chunks, loader }: CafmEngine): HostHelpers {
  const helpers: HostHelpers = {
    // Makes ('a', 'b') and (['a', 'b']) the same list. Only a single argument that is an array is
    // unpacked.
    convertToArray<Item>(given: Listed<Item>): readonly Item[] {
      const [first] = given;
      return given.length === 1 && Array.isArray(first) ? (first as readonly Item[]) : ([...given] as Item[]);
    },

    getManifestList(key, field = 'name') {
      return getEntries(loader.getManifestData()?.[key]).map((entry) => entry[field]!);
    },

    getFiguresIdsFromObjIds: (objectIds) => helpers.getFiguresFromObjIds(objectIds).map((figure) => figure.getId()),

    getFiguresFromObjIds(objectIds, visit) {
      // Hosts also give a single id, or the list as the only item of another.
      const wanted = new Set([objectIds].flat(2).map(String));
      // Both sides are compared as strings, so the number 7 finds the object '7'.
      const figures = helpers.getAllObjects().filter((figure) => wanted.has(String(figure.objectId())));
      if (visit) figures.forEach(visit);
      return figures;
    },

    // Figures that have no id for hosts yield an empty list, which flatMap leaves out, so the
    // result can be shorter than the input.
    getObjIdsFromFiguresIds: (ids) => ids.flatMap((id) => getObjectId(api.getElementById(id)) ?? []),

    getObjFromFigures: (figures) => figures.filter((figure) => getObjectId(figure) !== undefined),

    getAllObjects(visit) {
      const figures: BasePartClass[] = [];
      // The figures are collected before the visitor is called, so it runs when the walk through
      // the chunks is over.
      chunks.processObjects((figure) => figures.push(figure));
      const objects = figures.filter((figure) => figure instanceof CafmObjectClass);
      if (visit) objects.forEach(visit);
      return objects;
    },

    filterFiguresByGroups(figures = helpers.getAllObjects(), groups) {
      // Without groups the set is empty and no figure passes.
      const wanted = new Set(groups?.map(String));
      return figures.filter((figure) => wanted.has(String(figure.customGroup())));
    },
  };
  return helpers;
}
