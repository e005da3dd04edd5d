export const FenpointScenarioConst = {
  mode: { view: 'view', edit: 'edit', not_move: 'not_move', select: 'select' },
  /** The prefix of the class that shows the mode on the engine's element. */
  scenaCssName: 'fenpoint-scenario-',
  NS_CURRENT: '.scenario-ctrl',
} as const;

export type ScenarioMode = keyof typeof FenpointScenarioConst.mode;
