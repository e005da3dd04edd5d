import type { CafmHost } from './CafmHost';

/** Downloads the viewer, which is large. From then on, scripts of the page find it, too. */
export async function loadCafm(): Promise<CafmHost> {
  const { cafm } = await import('./cafm');
  const { fenPoint: cafmFenPoint, initViewer } = cafm;
  return Object.assign(window, { cafm, cafmFenPoint, initViewer }).cafm;
}
