import { makeLogger } from '~/kernel/base/makeLogger';
import type { PullData } from './PullData';

export interface KindProcessor {
  type: string;
  processor: (record: PullData) => void;
}

const logger = makeLogger('pull-data-processors');

/** Who applies the changes of which kind. */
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

/** One for each store mode: with the archive shown, what is removed has to stay in sight. */
export const pullProcessors = {
  main: new PullDataProcessors({ name: 'main' }),
  archive: new PullDataProcessors({ name: 'archive' }),
};
