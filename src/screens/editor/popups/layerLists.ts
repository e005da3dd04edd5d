import { LayerNames } from '~/drawing-core/elements/LayerNames';
import type { LayerManager } from '~/drawing-core/elements/LayerManager';
import { ANNOTATION_CONST } from '~/entities/annotation/ANNOTATION_CONST';
import { TaskConst } from '~/entities/task/TaskConst';
import { TaskState } from '~/vocabulary/TaskState';

/** A row of the layers popup. */
export interface LayerRow {
  className: string;
  /** The layer's own name, by which the engine finds it. */
  name: string;
  /** What the user reads: a text, or its key. */
  fullName: string;
  visible: boolean;
}

interface ListRules {
  /** The group of layers in the engine. */
  group: string;
  /** These come first, in this order; the others follow by name. */
  first?: readonly string[];
  classPrefix?: string;
  nameOf?: (name: string) => string;
}

const BIM_STATUSES = ['completed', 'accepted'];
const UNNAMED = 'editor.layers.notDefinedLayer';

/** The lists of the popup, by the name that its template gives them. */
export const layerLists = {
  taskLayers: {
    group: TaskConst.S_TYPE,
    first: Object.values(TaskState),
    nameOf: (name) => `sheetTasks.state.${name}`,
  },
  annoLayers: { group: ANNOTATION_CONST.TYPE },
  objectLayers: {
    group: 'objects',
    first: BIM_STATUSES,
    classPrefix: 'in-layer-bim-',
    nameOf: (name) => (BIM_STATUSES.includes(name.toLowerCase()) ? `editor.bim.${name.toLowerCase()}` : name),
  },
  chunks: { group: 'drawings' },
} satisfies Record<string, ListRules>;

export type LayerList = keyof typeof layerLists;

export const isLayerList = (name: string | undefined): name is LayerList => name !== undefined && name in layerLists;

export function makeLayerRows(list: LayerList, layers: LayerManager): LayerRow[] {
  const { group, first = [], classPrefix = 'in-layer-', nameOf = (name) => name }: ListRules = layerLists[list];
  const rankOf = (name: string) => (first.includes(name) ? first.indexOf(name) : first.length);
  return [...(layers.get().get(group)?.values() ?? [])]
    .toSorted((a, b) => rankOf(a.name) - rankOf(b.name) || (a.name < b.name ? -1 : 1))
    .map(({ name, visible }) => ({
      className: classPrefix + name,
      name,
      fullName: name === LayerNames.CONST_UNDEFINED_LAYER ? UNNAMED : nameOf(name),
      visible,
    }));
}
