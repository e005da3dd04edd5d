import { afterEach, expect, test, vi } from 'vitest';
import { Lotsia } from './Lotsia';
import { Pilotice } from './Pilotice';
import { Vault } from './Vault';

/** One document, in the words of each system. */
const ROW = {
  ...{ id: 'd', name: 'Plan', type: 'file' },
  ...{ fileId: 'd', objectId: 'd', objectName: 'Plan' },
  ...{ code: 'M', documents: [{ name: 'Plan', lotsiaDocumentVersion: { id: 'd', label: '1' } }] },
};

/** Names the documents, and is silent when it has to fetch one. */
class SlowServer extends EventTarget {
  readonly upload = new EventTarget();
  status = 0;
  statusText = '';
  responseText = '';
  private url = '';
  onload = () => {};
  ontimeout = () => {};
  setRequestHeader = () => {};
  open(_type: string, url: string) {
    this.url = url;
  }
  send() {
    if (this.url.endsWith('/upload')) return this.ontimeout();
    Object.assign(this, { status: 200, responseText: JSON.stringify({ code: 0, response: [ROW] }) });
    this.onload();
  }
}

afterEach(() => void vi.unstubAllGlobals());

test.each([Lotsia, Pilotice, Vault])(
  'a document of $id that is not added in time may still be added',
  async (system) => {
    vi.stubGlobal('XMLHttpRequest', SlowServer);
    let [entry] = await system.top().read();
    if (entry!.open) [entry] = await entry!.open.read();
    await expect(entry!.addTo!('house')).rejects.toMatchObject({ message: 'system.mayBeCreated' });
  },
);
