import type { PathPack } from '../parts/PathPack';
import { packPaths } from './packPaths';

/** A long list is sent in pieces, since receiving one halts the page. The last comes with the `value`. */
export type WorkerAnswer = { piece: unknown[] } | { value: unknown; pack: PathPack } | { failure: string };

const PIECE_LENGTH = 300;

const send = (answer: WorkerAnswer, transfer: Transferable[] = []) => self.postMessage(answer, { transfer });

self.onmessage = async ({ data: content }: MessageEvent<Blob | string>) => {
  try {
    const value: unknown = JSON.parse(typeof content === 'string' ? content : await content.text());
    const pack = packPaths(value);
    const transfer = Object.values(pack).flatMap((each) => (ArrayBuffer.isView(each) ? [each.buffer] : []));
    const list = Array.isArray(value) ? (value as unknown[]) : [];
    while (list.length > PIECE_LENGTH) send({ piece: list.splice(0, PIECE_LENGTH) });
    send({ value, pack }, transfer);
  } catch (failure) {
    send({ failure: (failure as Error).message });
  }
};
