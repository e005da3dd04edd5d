import type { RenderItem } from '../display/ViewItem';

interface Placed extends RenderItem {
  parentId: string | null;
}

/** The nodes by their parent; under null those at the top, and those whose parent is not loaded. */
export function buildTree<Node extends Placed>(nodes: readonly Node[]): ReadonlyMap<string | null, Node[]> {
  const ids = new Set(nodes.map(({ id }) => id));
  const levels = new Map<string | null, Node[]>();
  for (const node of nodes) {
    const { id, parentId } = node;
    const parent = parentId && parentId !== id && ids.has(parentId) ? parentId : null;
    const level = levels.get(parent);
    if (level) level.push(node);
    else levels.set(parent, [node]);
  }
  return levels;
}
