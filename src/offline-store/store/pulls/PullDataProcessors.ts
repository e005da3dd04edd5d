import { makeLogger } from '~/kernel/base/makeLogger';
import type { PullData } from './PullData';

export interface KindProcessor {
  type: string;
  processor: (record: PullData) => void;
}

const logger = makeLogger('pull-data-processors');

/** The functions that apply change records, by kind. */
export class PullDataProcessors {
  private readonly processors = new Map<string, KindProcessor['processor']>();

  constructor(readonly options: { name: string }) {}

  register({ type, processor }: KindProcessor): void {
    if (this.processors.has(type)) return logger.error(`trying to register type ${type} twice!`);
    this.processors.set(type, processor);
  }

  has(type: string): boolean {
    return this.processors.has(type);
  }

  process(type: string, record: PullData): void {
    const processor = this.processors.get(type);
    if (!processor) return logger.error(`no processor to handle data of type ${type}`);
    processor(record);
  }
}

/** One registry for each store mode: while the archive is shown, removed items must enter the archive cache. */
export const pullProcessors = {
  main: new PullDataProcessors({ name: 'main' }),
  archive: new PullDataProcessors({ name: 'archive' }),
};
