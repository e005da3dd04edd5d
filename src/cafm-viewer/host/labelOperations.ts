/*
 * Puts text labels on the objects of the drawing and takes them away. An object keeps the id of
 * its label, and the label keeps the id of its figure, so both sides must change together.
 * Updating removes the old labels first, then adds the new ones in one go.
 */
import { guid } from '~/drawing-core/engine/guid';
import { HoldOver } from '~/drawing-core/engine/HoldOver';
import type { CafmEngine } from '../engine/CafmEngine';
import type { CafmObjectClass } from '../objects/CafmObjectClass';
import type { LabelData } from '../objects/TextGroupClass';
import type { CafmHost, LabelOperations } from './CafmHost';
import { whenDrawn } from './whenDrawn';

export function labelOperations({ events, helpers }: CafmHost, engine: CafmEngine): LabelOperations {
  const { api } = engine;

  // Reads the label ids before the objects forget them, since the engine needs the ids to remove
  // the elements.
  function remove(figures: readonly CafmObjectClass[]): void {
    const old = figures.flatMap((figure) => figure.labels() ?? []);
    for (const figure of figures) figure.labels(null);
    api.removeElement(old);
  }

  // Without figures nothing changes, so the result is settled at once and does not wait for a
  // drawing.
  function clear(figures: readonly CafmObjectClass[]): HoldOver {
    if (!figures.length) return new HoldOver().resolve();
    remove(figures);
    return whenDrawn(engine);
  }

  return {
    UpdateLabels(...given) {
      // The first label of an object counts.
      const byObject = new Map(
        helpers
          .convertToArray(given)
          .filter(Boolean)
          .toReversed()
          .map((label) => [String(label.ObjectID), label]),
      );
      // Since the list was reversed, the first label of an object was written to the map last and
      // has stayed. Labels for unknown ids find no figure and are dropped here.
      const figures = helpers.getFiguresFromObjIds([...byObject.keys()]);
      if (!figures.length) return new HoldOver().resolve();
      remove(figures);
      const labels = figures.map((figure): LabelData => {
        const id = figure.labels(guid());
        return { id, name: 'text-group', toFigId: figure.getId(), data: byObject.get(String(figure.objectId()))! };
      });
      api.addElement(labels);
      // The wait is set up before the host's handler runs, so it belongs to the labels just added.
      const drawn = whenDrawn(engine);
      events.OnLabelsLoaded();
      return drawn;
    },

    ClearLabels: (...objectIds) => clear(helpers.getFiguresFromObjIds(helpers.convertToArray(objectIds))),

    ClearAllLabels: () => clear(helpers.getAllObjects()),
  };
}
