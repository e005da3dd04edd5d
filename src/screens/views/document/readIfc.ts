import type { IfcMesh } from './IfcMesh';

export interface IfcModel {
  meshes: readonly IfcMesh[];
  /** False if the file was cut off: the reader takes what is there. */
  isComplete: boolean;
}

type Answer = { meshes: IfcMesh[] } | { failure: string };

const LAST_LINE = 'END-ISO-10303-21';
/** Some programs write spaces and remarks after the last line. */
const END_BYTES = 1024;

const hasEnd = (content: ArrayBuffer) => new TextDecoder().decode(content.slice(-END_BYTES)).includes(LAST_LINE);

/** Reads a building model in a worker, whose memory is freed with it: large models take gigabytes. */
export async function readIfc(src: string, signal: AbortSignal): Promise<IfcModel> {
  const response = await fetch(src, { signal });
  if (!response.ok) throw new Error(`the model could not be loaded: ${response.status}`);
  const content = await response.arrayBuffer();
  signal.throwIfAborted();
  const isComplete = hasEnd(content);
  const worker = new Worker(new URL('./ifcWorker.ts', import.meta.url), { type: 'module' });
  try {
    const answer = await new Promise<Answer>((resolve, reject) => {
      worker.onmessage = ({ data }: MessageEvent<Answer>) => resolve(data);
      worker.onerror = () => reject(new Error('the reader of models has failed'));
      signal.addEventListener('abort', () => reject(signal.reason as Error));
      worker.postMessage(content, [content]);
    });
    if ('failure' in answer) throw new Error(answer.failure);
    return { meshes: answer.meshes, isComplete };
  } finally {
    worker.terminate();
  }
}
