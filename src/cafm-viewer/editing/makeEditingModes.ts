import type { Engine } from '~/drawing-core/engine/Engine';
import type { BasePartClass } from '~/drawing-core/parts/BasePartClass';
import { BaseModeClass } from './BaseModeClass';
import { BoxModeClass } from './BoxModeClass';
import { PolygonModeClass } from './PolygonModeClass';

type ModeClass = new (engine: Engine, part: BasePartClass) => BaseModeClass;

/** Returns the mode of a name, after registering `mode` if given. */
export type EditingModes = (name: string, mode?: ModeClass) => ModeClass | undefined;

/** The ways in which figures can be changed by hand, by the names that `propEditingMode` returns. */
export function makeEditingModes(engine: Engine): EditingModes {
  const classes = new Map<string, ModeClass>([
    // Only to derive other modes from.
    ['base', BaseModeClass as unknown as ModeClass],
    ['box-mode', BoxModeClass],
    ['polygon-mode', PolygonModeClass],
  ]);
  return (name, mode) => {
    const known = classes.get(name);
    if (mode && known) engine.log('modes').error('trying to register defined editing mode', name);
    else if (mode) classes.set(name, mode);
    else if (!known) engine.log('modes').error('trying to get not defined editing mode', name);
    return classes.get(name);
  };
}
