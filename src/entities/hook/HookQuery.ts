import { type Filters, matchAll } from '~/data/core/specification/matchAll';
import { Query } from '~/data/core/specification/Query';
import type { ReadOptions } from '~/data/core/ReadOptions';
import { hookEvaluator } from '~/data/hooks/HookEvaluator';
import type { Hook } from './Hook';

export class HookQuery extends Query<Hook> {
  /** The hooks can be run at once: the script engine is loaded with the first of them, and no earlier. */
  async getWhereHooks(filters: Filters, options?: ReadOptions): Promise<Hook[]> {
    const hooks = await this.search(matchAll(filters), options);
    if (hooks.length) await hookEvaluator.start();
    return hooks;
  }
}
