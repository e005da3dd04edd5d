import { guid } from '~/drawing-core/engine/guid';
import { HoldOver } from '~/drawing-core/engine/HoldOver';
import type { CafmEngine } from '../engine/CafmEngine';
import type { CafmObjectClass } from '../objects/CafmObjectClass';
import type { LabelData } from '../objects/TextGroupClass';
import type { CafmHost, LabelOperations } from './CafmHost';
import { whenDrawn } from './whenDrawn';

export function labelOperations({ events, helpers }: CafmHost, engine: CafmEngine): LabelOperations {
  const { api } = engine;

  function clear(figures: readonly CafmObjectClass[]): HoldOver {
    if (!figures.length) return new HoldOver().resolve();
    const old = figures.flatMap((figure) => figure.labels() ?? []);
    for (const figure of figures) figure.labels(null);
    api.removeElement(old);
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
          .map((label) => [label.ObjectID, label]),
      );
      const old: string[] = [];
      const labels = helpers.getFiguresFromObjIds([...byObject.keys()]).map((figure): LabelData => {
        const id = guid();
        old.push(...(figure.labels() ? [figure.labels()!] : []));
        figure.labels(id);
        return { id, name: 'text-group', toFigId: figure.getId(), data: byObject.get(figure.objectId())! };
      });
      if (!labels.length) return new HoldOver().resolve();
      api.removeElement(old);
      api.addElement(labels);
      const drawn = whenDrawn(engine);
      events.OnLabelsLoaded();
      return drawn;
    },

    ClearLabels: (...objectIds) => clear(helpers.getFiguresFromObjIds(helpers.convertToArray(objectIds))),

    ClearAllLabels: () => clear(helpers.getAllObjects()),
  };
}
