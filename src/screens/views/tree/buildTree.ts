import type { RenderItem } from '../display/ViewItem';

interface Placed extends RenderItem {
  parentId: string | null;
}

/**
 * The nodes by the node that they lie in; those at the top under null. A node whose parent is not loaded stands at the top, since
 * it would appear nowhere else.
 */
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
