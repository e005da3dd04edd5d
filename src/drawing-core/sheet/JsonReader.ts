import { PackedPath } from '../parts/PackedPath';
import type { PathPack } from '../parts/PathPack';
import { getFigureLists } from './getFigureLists';
import type { WorkerAnswer } from './jsonWorker';

/** A file up to this size is parsed on the main thread, within a millisecond or two. */
const SMALL_LENGTH = 100_000;
/** One processor is left to the page. */
const getMostThreads = () => Math.max(1, Math.min(6, navigator.hardwareConcurrency - 1));
/** Enough for the first files, and cheap for a sheet that turns out to be small. */
const PREPARED_THREADS = 3;
/** How long idle workers are kept: long enough for the user to move on to the next sheet of a plan. */
const IDLE_MS = 10_000;

type Content = Blob | string;
type LastAnswer = Exclude<WorkerAnswer, { piece: unknown }>;

const startWorker = () => new Worker(new URL('./jsonWorker.ts', import.meta.url), { type: 'module' });

function unpack(value: unknown, pack: PathPack): unknown {
  let count = 0;
  for (const figures of getFigureLists(value)) {
    for (let index = 0; index < figures.length; index++) {
      if (figures[index] === undefined) figures[index] = new PackedPath(pack, count++);
    }
  }
  return value;
}

/**
 * Parses the files of sheets, the large ones in parallel in workers. Their paths come back as `PackedPath`s: plain
 * records would take longer to transfer than to parse, and several times the memory.
 */
export class JsonReader {
  private idle: Worker[] = [];
  private busy = 0;
  /** The callbacks of the reads that are waiting for a free worker. */
  private readonly waiting: (() => void)[] = [];
  private idleTimer = 0;

  constructor(private readonly start = startWorker) {}

  /** Starts the workers before they are needed: their start takes longer than reading a file. */
  prepare(): void {
    try {
      while (this.idle.length + this.busy < Math.min(PREPARED_THREADS, getMostThreads())) this.rest(this.start());
    } catch {
      // Files can also be read without workers.
    }
  }

  async read(content: Content, signal?: AbortSignal): Promise<unknown> {
    const isText = typeof content === 'string';
    const isLarge = (isText ? content.length : content.size) > SMALL_LENGTH;
    const answer = isLarge && (await this.askInTurn(content, signal));
    signal?.throwIfAborted();
    // Small files, and large ones if no worker is available: a sheet that stutters while it opens is better than none.
    if (!answer) return JSON.parse(isText ? content : await content.text());
    if ('failure' in answer) throw new SyntaxError(answer.failure);
    return unpack(answer.value, answer.pack);
  }

  private async askInTurn(content: Content, signal?: AbortSignal): Promise<LastAnswer | undefined> {
    if (this.busy < getMostThreads()) this.busy++;
    else await new Promise<void>((resolve) => this.waiting.push(resolve));
    const answer = signal?.aborted ? undefined : await this.ask(content).catch(() => undefined);
    const next = this.waiting.shift();
    if (next) next();
    else this.busy--;
    return answer;
  }

  private ask(content: Content): Promise<LastAnswer> {
    return new Promise((resolve, reject) => {
      const worker = this.idle.pop() ?? this.start();
      const pieces: unknown[][] = [];
      worker.onmessage = ({ data }: MessageEvent<WorkerAnswer>) => {
        if ('piece' in data) return void pieces.push(data.piece);
        this.rest(worker);
        const isWhole = !pieces.length || 'failure' in data;
        resolve(isWhole ? data : { ...data, value: pieces.flat().concat(data.value) });
      };
      worker.onerror = worker.onmessageerror = (event: Event) => {
        event.preventDefault();
        worker.terminate();
        reject(new Error('the thread has failed'));
      };
      worker.postMessage(content);
    });
  }

  private rest(worker: Worker): void {
    worker.onmessage = null;
    // The script of a prepared worker may still fail to load. It would never answer, and raise no second error.
    worker.onerror = (event) => {
      event.preventDefault();
      worker.terminate();
      this.idle = this.idle.filter((each) => each !== worker);
    };
    this.idle.push(worker);
    clearTimeout(this.idleTimer);
    this.idleTimer = window.setTimeout(() => {
      for (const each of this.idle.splice(0)) each.terminate();
    }, IDLE_MS);
  }
}
