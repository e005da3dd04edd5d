/** Server events of one action arrive within this time. */
const GATHER_MS = 100;

/** Joins single reads that begin within a moment into one read of a list. An item that the list lacks is undefined. */
export function readTogether<Item extends { id: string }>(
  readList: (ids: readonly string[]) => Promise<readonly Item[]>,
): (id: string) => Promise<Item | undefined> {
  let ids = new Set<string>();
  let items: Promise<ReadonlyMap<string, Item>> | undefined;

  async function readGathered(): Promise<ReadonlyMap<string, Item>> {
    await new Promise((resolve) => setTimeout(resolve, GATHER_MS));
    const gathered = [...ids];
    // What is asked for from now on needs a newer answer.
    ids = new Set();
    items = undefined;
    return new Map((await readList(gathered)).map((item) => [item.id, item]));
  }

  return async (id) => {
    ids.add(id);
    items ??= readGathered();
    return (await items).get(id);
  };
}
