/** Calls back for each leaf of nested objects with the keys from the root joined by ".". */
export function treeObjectToList(tree: object, onLeaf: (path: string, value: unknown) => void, parentPath = ''): void {
  for (const [key, value] of Object.entries(tree)) {
    const path = parentPath + key;
    if (typeof value === 'object' && value !== null) treeObjectToList(value, onLeaf, `${path}.`);
    else onLeaf(path, value);
  }
}
