interface Named {
  isFolder?: unknown;
  type?: string;
  name?: string;
  code?: string;
  number?: string;
}

/** Compares two items: folders come first, then items of the type `first`, each in the order of their names. */
export function byKindAndName(first?: string): (a: Named, b: Named) => number {
  const rankOf = ({ isFolder, type }: Named) => (isFolder ? 0 : 2) + (type === first ? 0 : 1);
  const nameOf = ({ name, code, number }: Named) => name || code || number || '';
  return (a, b) => rankOf(a) - rankOf(b) || nameOf(a).localeCompare(nameOf(b));
}
