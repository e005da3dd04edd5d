import type { Engine, EngineComponents } from './Engine';
import type { SheetRules } from '../sheet/SheetRules';
import type { PartClass } from '../parts/PartClass';
import type { PublicApi } from './PublicApi';

export type ComponentMakers = {
  readonly [Name in keyof EngineComponents]-?: (engine: Engine) => NonNullable<EngineComponents[Name]>;
};

/** The configuration that builds one kind of engine from the shared classes. */
export interface EngineProfile<Api extends PublicApi = PublicApi> {
  /** The prefix of the loggers' names. */
  readonly logPrefix: string;
  /** The order of the keys is the order in which the components are made, started and stopped. */
  readonly components: Partial<ComponentMakers>;
  /** The class of the hosts' `api`, if it has more operations than `PublicApi`. */
  readonly Api?: new (engine: Engine) => Api;
  /** What hosts find in the registry from the beginning, by name. */
  readonly registered?: (engine: Engine) => Readonly<Record<string, unknown>>;
  /** The classes of figures by the name that a figure's data or a tool carries. */
  readonly parts: Readonly<Record<string, PartClass>>;
  /** Registers the tools and the places of their buttons, once the engine is made. */
  readonly addTools?: (engine: Engine) => void;
  /** How converted sheets are loaded, where it differs from `usualSheetRules`. */
  readonly sheets?: SheetRules;
  /** The path of the sheet in view, which becomes the `ancestry` of new figures. */
  readonly sheetPath?: () => string;
  /** Hit figures are listed from the topmost down, and a tap on a pile selects the topmost. Otherwise the lowest. */
  readonly isTopmostFirst?: boolean;
}
