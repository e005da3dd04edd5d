/** The parts of the library that are used: the rest of it stays out of the download. */
export {
  browserTracingIntegration,
  captureConsoleIntegration,
  getCurrentScope,
  getIsolationScope,
  init,
  makeFetchTransport,
  setUser,
} from '@sentry/browser';
