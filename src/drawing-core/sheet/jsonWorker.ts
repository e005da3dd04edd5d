import type { PathPack } from '../parts/PathPack';
import { packPaths } from './packPaths';

export type WorkerAnswer = { value: unknown; pack: PathPack } | { failure: string };

self.onmessage = async ({ data: content }: MessageEvent<Blob | string>) => {
  try {
    const value: unknown = JSON.parse(typeof content === 'string' ? content : await content.text());
    const pack = packPaths(value);
    const transfer = Object.values(pack).flatMap((each) => (ArrayBuffer.isView(each) ? [each.buffer] : []));
    self.postMessage({ value, pack } satisfies WorkerAnswer, { transfer });
  } catch (failure) {
    self.postMessage({ failure: (failure as Error).message } satisfies WorkerAnswer);
  }
};
