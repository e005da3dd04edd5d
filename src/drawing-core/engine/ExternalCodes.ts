/** The engine was stopped before an operation had ended. */
export const STOPPED = 54;

/** What the engine's result codes mean; "%s" takes the detail. */
export const ExternalCodes: Readonly<Record<number, string>> = {
  0: 'ok',
  10: ' - %s',
  11: "Doesn't have start callback for .bindStartStop()",
  50: 'manifest file is not exist. %s',
  51: 'publish file is not exist. %s',
  52: 'chunk "%s" is not exist',
  53: 'image "%s" is not exist',
  [STOPPED]: 'the viewer was stopped',
  117: 'cannot detect type of "%s" chunk',
};
