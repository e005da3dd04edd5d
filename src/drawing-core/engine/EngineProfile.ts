import type { Engine, EngineComponents } from './Engine';
import type { SheetRules } from '../sheet/SheetRules';
import type { PartClass } from '../parts/PartClass';

export type ComponentMakers = {
  readonly [Name in keyof EngineComponents]: (engine: Engine) => EngineComponents[Name];
};

/** The configuration that builds one kind of engine from the shared classes. */
export interface EngineProfile {
  /** The prefix of the loggers' names. */
  readonly logPrefix: string;
  /** The order of the keys is the order in which the components are made, started and stopped. */
  readonly components: Partial<ComponentMakers>;
  /** The classes of figures by the name that a figure's data or a tool carries. */
  readonly parts: Readonly<Record<string, PartClass>>;
  /** Registers the tools and the places of their buttons, once the engine is made. */
  readonly addTools?: (engine: Engine) => void;
  /** How converted sheets are loaded, where it differs from `usualSheetRules`. */
  readonly sheets?: SheetRules;
  /** The path of the sheet in view, which becomes the `ancestry` of new figures. */
  readonly sheetPath: () => string;
}
