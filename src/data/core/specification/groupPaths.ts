/** Paths travel in the address of a request. Servers refuse one that is longer than 8,000 characters. */
const MAX_LENGTH = 4000;

/** Splits the paths into groups, each short enough for one request. */
export function groupPaths(paths: readonly string[]): string[][] {
  const groups: string[][] = [];
  let length = MAX_LENGTH;
  for (const path of paths) {
    length += path.length + 1;
    if (length > MAX_LENGTH) {
      groups.push([]);
      length = path.length;
    }
    groups.at(-1)!.push(path);
  }
  return groups;
}
