import type { Page } from 'playwright-core';

/** The matching strings in local and session storage, caches and databases; a phone's files are in databases, too. */
export const findStored = (page: Page, pattern: RegExp): Promise<string[]> =>
  page.evaluate(async (source) => {
    const matches = new RegExp(source);
    const found: string[] = [];

    async function look(place: string, value: unknown): Promise<void> {
      if (typeof value === 'string') {
        if (matches.test(value)) found.push(`${place}: ${value.slice(0, 200)}`);
      } else if (value instanceof Blob) await look(place, await value.text());
      else if (value instanceof ArrayBuffer || ArrayBuffer.isView(value)) {
        await look(place, new TextDecoder().decode(value));
      } else if (value instanceof Map || value instanceof Set) await look(place, [...value]);
      else if (value && typeof value === 'object') {
        for (const each of Object.entries(value).flat()) await look(place, each);
      }
    }
    const answerOf = <Value>(request: IDBRequest<Value>) =>
      new Promise<Value>((resolve, reject) => {
        request.onsuccess = () => resolve(request.result);
        request.onerror = () => reject(request.error!);
      });

    await look('storage', [localStorage, sessionStorage]);
    for (const { name } of await indexedDB.databases()) {
      const database = await answerOf(indexedDB.open(name!));
      for (const table of database.objectStoreNames) {
        const store = database.transaction(table).objectStore(table);
        const rows = await Promise.all([answerOf(store.getAllKeys()), answerOf(store.getAll())]);
        await look(`${name}/${table}`, rows);
      }
      database.close();
    }
    for (const name of await caches.keys()) {
      const cache = await caches.open(name);
      for (const request of await cache.keys()) {
        await look(`${name}/${request.url}`, await (await cache.match(request))!.text());
      }
    }
    return found;
  }, pattern.source);
