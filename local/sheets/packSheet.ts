import type { SheetManifest } from '~/drawing-core/sheet/SheetManifest';
import type { Draft } from './Draft.ts';
import { type Layer, layers } from './layers.ts';

export const FIGURES_PER_CHUNK = 2500;

function inPieces<Item>(items: readonly Item[], size: number): Item[][] {
  return Array.from({ length: Math.ceil(items.length / size) }, (_, index) =>
    items.slice(index * size, (index + 1) * size),
  );
}

const unique = <Item>(items: readonly Item[]) => [...new Set(items)];
const numbered = (names: readonly string[]) => names.map((name, index) => ({ name, index }));

/** The files of a converted sheet by their path in its folder, as a conversion service would write them. */
export function packSheet(draft: Draft, chunkSize = FIGURES_PER_CHUNK): Map<string, string> {
  const files = new Map(draft.pictures);
  const used = (Object.keys(layers) as Layer[]).filter((layer) => draft.figures.has(layer));
  const layerNames = used.map((layer) => draft.say(layers[layer].name));
  const groups = unique(draft.objects.map(({ group }) => group));
  const byLayer: Record<string, number[]> = {};
  const byGroup: Record<string, number[]> = {};
  const byObject: Record<string, number[]> = {};

  const figures = used.flatMap((layer, index) => draft.figures.get(layer)!.map((figure) => ({ figure, index })));
  for (const [slot, piece] of inPieces(figures, chunkSize).entries()) {
    const name = `drawing-${slot}.json`;
    byLayer[name] = unique(piece.map(({ index }) => index));
    const records = byLayer[name].map((wanted) => ({
      layerName: layerNames[wanted],
      figures: piece.filter(({ index }) => index === wanted).map(({ figure }) => figure),
    }));
    files.set(`/html5/${name}`, JSON.stringify(records));
  }
  for (const [slot, piece] of inPieces(draft.objects, chunkSize).entries()) {
    const name = `object-${slot}.json`;
    byGroup[name] = unique(piece.map(({ group }) => groups.indexOf(group)));
    byObject[name] = piece.map((_, index) => slot * chunkSize + index);
    const records = piece.map(({ layer, record }) => ({ ...record, layerIndex: used.indexOf(layer) }));
    files.set(`/html5/${name}`, JSON.stringify(records));
  }

  const { width, height, mmPerUnit } = draft;
  const manifest: SheetManifest = {
    formats: { html5: { 'drawing-chunks': Object.keys(byLayer), 'object-chunks': Object.keys(byGroup) } },
    info: { width: width / mmPerUnit, height: height / mmPerUnit, units: 'mm', 'units-scale': mmPerUnit },
    layers: numbered(layerNames),
    groups: numbered(groups),
    objects: draft.objects.map(({ record: { id, objId, properties } }, index) =>
      objId ? { id: objId, index, properties } : { id, index },
    ),
    'drawing-chunks-to-layers-map': byLayer,
    'object-chunks-to-groups': byGroup,
    'object-chunks-to-objects-map': byObject,
  };
  return files.set('/manifest.json', JSON.stringify(manifest)).set('/publish.json', '{}');
}
