import { port } from './port';

/** `ErrorsRule.logError` for the rooms above `screens/`. The text leaves the device: keep stored values out of it. */
export const trackError = port((_text: string): void => {});
