import { port } from './port';

/** Closes the app on a phone that lacks what the organisation requires. */
export const checkDevicePolicy = port((): void | Promise<void> => {});
