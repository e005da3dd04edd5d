import type { Engine } from '~/drawing-core/engine/Engine';
import { type ClassRegistry, makeClassRegistry } from '~/drawing-core/engine/makeClassRegistry';
import type { BasePartClass } from '~/drawing-core/parts/BasePartClass';
import { BaseModeClass } from './BaseModeClass';
import { BoxModeClass } from './BoxModeClass';
import { PolygonModeClass } from './PolygonModeClass';

type ModeClass = new (engine: Engine, part: BasePartClass) => BaseModeClass;

/** The ways in which figures can be changed by hand, by the names that `propEditingMode` returns. */
export const makeEditingModes = (engine: Engine): ClassRegistry<ModeClass> =>
  makeClassRegistry<ModeClass>(engine.log('modes'), 'editing mode', {
    // Only to derive other modes from.
    base: BaseModeClass as unknown as ModeClass,
    'box-mode': BoxModeClass,
    'polygon-mode': PolygonModeClass,
  });
