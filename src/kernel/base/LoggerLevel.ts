export const LOG_LEVEL_DEV = 5;
export const LOG_LEVEL_WARN = 4;
export const LOG_LEVEL_PROD = 0;

/** The one level that decides what every logger prints. */
export const LoggerLevel = {
  logLevel: LOG_LEVEL_DEV,
  setDevLevel(): void {
    LoggerLevel.logLevel = LOG_LEVEL_DEV;
  },
  setWarnLevel(): void {
    LoggerLevel.logLevel = LOG_LEVEL_WARN;
  },
  setProdLevel(): void {
    LoggerLevel.logLevel = LOG_LEVEL_PROD;
  },
};
