import { makeModelViewer } from './makeModelViewer.ts';
import type { SampleModel } from './ModelBox.ts';

/** A deployment's page loads the vendor's library instead. */
export function installModelViewer(): void {
  const library = makeModelViewer({
    async readModel(urn, token) {
      const answer = await fetch(`models/${urn}`, { headers: { Authorization: `Bearer ${token}` } });
      if (!answer.ok) throw answer.status;
      return (await answer.json()) as SampleModel;
    },
  });
  Object.assign(globalThis, { Autodesk: library });
}
