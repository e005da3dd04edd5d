import { makeLogger } from '~/kernel/base/makeLogger';
import { StoreMode } from '~/vocabulary/StoreMode';
import type { DataProcessor } from '../pulls/DataProcessor';
import { StoreModeController } from './StoreModeController';

type Method = Exclude<keyof DataProcessor, 'name'>;

const logger = makeLogger('store-model-ctrl');

/** Delegates each call to the processor of the current mode. */
export class StoreModelControllerClass {
  private readonly processors = new Map<string, Partial<DataProcessor>>();

  constructor(private readonly modes: Pick<typeof StoreModeController, 'getMode'> = StoreModeController) {}

  registerDataProcessor(mode: StoreMode, processor: Partial<DataProcessor>): void {
    if (this.processors.has(mode)) return logger.error(`trying to register processor for ${mode} twice!`);
    this.processors.set(mode, processor);
  }

  /** Returns undefined if the processor lacks the method. */
  execute<Name extends Method>(
    method: Name,
    args: Parameters<DataProcessor[Name]>,
  ): ReturnType<DataProcessor[Name]> | undefined {
    const processor = this.find(this.modes.getMode());
    const run = processor?.[method] as ((...values: unknown[]) => ReturnType<DataProcessor[Name]>) | undefined;
    if (run) return run.apply(processor, args);
    logger.error(`method ${method} is unknown for ${processor?.name}`);
    return undefined;
  }

  private find(mode: StoreMode): Partial<DataProcessor> | undefined {
    const processor = this.processors.get(mode);
    if (processor) return processor;
    logger.error(`no data processor for ${mode}`);
    logger.warn('using fallback data processor');
    return this.processors.get(StoreMode.MAIN);
  }
}

export const StoreModelController = new StoreModelControllerClass();
