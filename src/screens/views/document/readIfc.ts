import type { IfcMesh } from './IfcMesh';

type Answer = { meshes: IfcMesh[] } | { failure: string };

/** Reads a building model in a worker, whose memory is freed with it: large models take gigabytes. */
export async function readIfc(src: string, signal: AbortSignal): Promise<IfcMesh[]> {
  const response = await fetch(src, { signal });
  if (!response.ok) throw new Error(`the model could not be loaded: ${response.status}`);
  const content = await response.arrayBuffer();
  signal.throwIfAborted();
  const worker = new Worker(new URL('./ifcWorker.ts', import.meta.url), { type: 'module' });
  try {
    const answer = await new Promise<Answer>((resolve, reject) => {
      worker.onmessage = ({ data }: MessageEvent<Answer>) => resolve(data);
      worker.onerror = () => reject(new Error('the reader of models has failed'));
      signal.addEventListener('abort', () => reject(signal.reason as Error));
      worker.postMessage(content, [content]);
    });
    if ('failure' in answer) throw new Error(answer.failure);
    return answer.meshes;
  } finally {
    worker.terminate();
  }
}
