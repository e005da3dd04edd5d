/** The parts of the library that are used: the rest of it stays out of the download. */
export {
  browserTracingIntegration,
  captureConsoleIntegration,
  close,
  getIsolationScope,
  init,
  makeFetchTransport,
  setUser,
} from '@sentry/browser';
