import type { Engine } from '../engine/Engine';
import { type ClassRegistry, makeClassRegistry } from '../engine/makeClassRegistry';
import { FenpointBaseScenarioClass, type ScenarioClass } from './FenpointBaseScenarioClass';
import { FenpointSecondClickClass } from './FenpointSecondClickClass';

/** The scenarios that tools can ask for by name. */
export const makeToolsScenarios = (engine: Engine): ClassRegistry<ScenarioClass> =>
  makeClassRegistry<ScenarioClass>(engine.log('scenarios'), 'tool scenario', {
    base: FenpointBaseScenarioClass,
    'second-click': FenpointSecondClickClass,
  });
