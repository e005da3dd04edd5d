import type { Engine } from '../engine/Engine';
import { FenpointBaseScenarioClass, type ScenarioClass } from './FenpointBaseScenarioClass';
import { FenpointSecondClickClass } from './FenpointSecondClickClass';

/** Returns the scenario of a name, after registering `scenario` if given. */
export type ScenarioRegistry = (name: string, scenario?: ScenarioClass) => ScenarioClass | undefined;

/** The scenarios that tools can ask for by name. */
export function makeToolsScenarios(engine: Engine): ScenarioRegistry {
  const classes = new Map<string, ScenarioClass>([
    ['base', FenpointBaseScenarioClass],
    ['second-click', FenpointSecondClickClass],
  ]);
  return (name, scenario) => {
    const known = classes.get(name);
    if (scenario && known) engine.log('scenarios').error('trying to register defined tool scenario', name);
    else if (scenario) classes.set(name, scenario);
    else if (!known) engine.log('scenarios').error('trying to get not defined tool scenario', name);
    return classes.get(name);
  };
}
