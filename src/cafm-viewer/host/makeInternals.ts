/*
 * Carries the data of the manifest over to the figures and the layer manager, and shows or hides
 * objects. After figures have been added, a load calls the first three methods in turn:
 * properties, layers, then visibility.
 */
import { HoldOver } from '~/drawing-core/engine/HoldOver';
import { getEntries } from '~/drawing-core/sheet/getEntries';
import type { CafmEngine } from '../engine/CafmEngine';
import type { CafmObjectClass } from '../objects/CafmObjectClass';
import type { HostHelpers, HostInternals } from './CafmHost';
import { whenDrawn } from './whenDrawn';

export function makeInternals(helpers: HostHelpers, engine: CafmEngine): HostInternals {
  const { chunks, drawing, layers } = engine;
  const internal: HostInternals = {
    setDataToObjects(objects) {
      // The first entry of an id counts.
      const byId = new Map(
        getEntries(objects)
          .toReversed()
          .map(({ id, properties }) => [String(id), properties]),
      );
      helpers.getAllObjects((figure) => {
        const properties = byId.get(String(figure.objectId()));
        // An object without an entry keeps the properties it has.
        if (properties) figure.customProps(properties);
      });
    },

    setDataToLayerManager(entries) {
      const { TYPE_DRAWN, TYPE_OBJECT } = chunks;
      const names = getEntries(entries).map(({ name }) => String(name));
      // Both groups of layers are built anew from the manifest, but only drawn layers without a
      // loaded chunk are hidden. With walls and doors in the manifest and only walls loaded, doors
      // is hidden.
      const loaded = chunks.getLayersNames();
      for (const group of [TYPE_DRAWN, TYPE_OBJECT]) {
        layers.removeLayer(group);
        for (const name of names) layers.addLayer(group, name);
      }
      layers.setLayersHidden(
        TYPE_DRAWN,
        names.filter((name) => !loaded.includes(name)),
      );
    },

    updateViewOfObjects(objectIds, groups) {
      // Everything is hidden first, so objects outside the given ids and groups do not stay
      // visible from before.
      internal.setObjectsVisible(false);
      internal.setObjectsVisible(true, objectIds, groups);
    },

    setObjectsVisible(isVisible, objectIds, groups) {
      const [ids, names] = [objectIds, groups].map((wanted) => new Set(wanted?.map(String)));
      const isWanted = (figure: CafmObjectClass) =>
        ids!.has(String(figure.objectId())) || names!.has(String(figure.customGroup()));
      // One match, by id or by group, is enough. An empty list is still a wish and matches
      // nothing, while leaving out both lists means all objects.
      const figures = objectIds || groups ? helpers.getAllObjects().filter(isWanted) : helpers.getAllObjects();
      // Without figures no redraw is forced, so there is none to wait for.
      if (!figures.length) return new HoldOver().resolve();
      for (const figure of figures) figure.propVisible(isVisible);
      drawing.force();
      return whenDrawn(engine);
    },
  };
  return internal;
}
